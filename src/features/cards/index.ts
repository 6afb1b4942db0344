export * from './cards'
export * from './term'
export { default as RowsField } from './components/RowsField.vue'
export { default as CardTerm } from './components/CardTerm.vue'
