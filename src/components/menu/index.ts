export { default as MenuGrid } from './MenuGrid.vue'
export { menuPicture, type MenuEntry } from './menu'
