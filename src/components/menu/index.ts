export { default as MenuGrid } from './MenuGrid.vue'
export { serverMenuPicture, type MenuEntry } from './menu'
