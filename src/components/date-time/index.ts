export { default as DateTimePicker } from './DateTimePicker.vue'
export { default as UniTimeSelector } from './UniTimeSelector.vue'
