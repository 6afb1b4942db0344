export { updateById } from './profile'
