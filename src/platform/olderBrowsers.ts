// Polyfills for JavaScript up to 2023, for browsers before Chromium 110 and Safari 16.
import 'core-js/actual/array/at'
import 'core-js/actual/array/find-last'
import 'core-js/actual/array/find-last-index'
import 'core-js/actual/array/to-reversed'
import 'core-js/actual/array/to-sorted'
import 'core-js/actual/array/to-spliced'
import 'core-js/actual/array/with'
import 'core-js/actual/object/has-own'
import 'core-js/actual/string/at'
import { dropSecondTap } from './taps'

// The theme needs `:has()`, and so Chromium 105, to ignore taps right after a dialog has closed: without it, the second
// tap of a double tap would press what lies below.
const { close } = HTMLDialogElement.prototype
HTMLDialogElement.prototype.close = function (value) {
  if (this.open) dropSecondTap()
  close.call(this, value)
}
