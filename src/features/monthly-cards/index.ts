export { cardState, fetchFunctions, holdsMoney, isExpired, isMonthly, months, type Card } from './cards'
export { startModes } from './extension'
export { default as PlatesField } from './components/PlatesField.vue'
export { default as RowsField } from './components/RowsField.vue'
