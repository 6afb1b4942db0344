export * from './app'
export * from './home'
export * from './user'
