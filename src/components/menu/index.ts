export { menuPictureOnServer, type MenuEntry } from './menu'
