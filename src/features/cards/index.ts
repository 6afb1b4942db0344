export { cardState, fetchFunctions, holdsMoney, isExpired, isMonthly, months, type Card } from './cards'
export { termModes } from './term'
export { default as RowsField } from './components/RowsField.vue'
