export { default as MenuGrid } from './MenuGrid.vue'
export { menuPictureOnServer, type MenuEntry } from './menu'
