export * from './app'
export * from './home'
export * from './lifetime'
export * from './user'
