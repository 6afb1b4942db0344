declare module 'virtual:settings' {
  const settings: import('./settings/base').Settings
  export default settings
}
