export { cardState, fetchFunctions, holdsMoney, isExpired, isMonthly, months, type Card } from './cards'
export { termModes } from './term'
export { default as PlatesField } from './components/PlatesField.vue'
export { default as RowsField } from './components/RowsField.vue'
