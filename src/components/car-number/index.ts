export { default as CarNumber } from './CarNumber.vue'
export { default as PlateField } from './PlateField.vue'
