// The built-ins of JavaScript up to 2023, for browsers without them: those before Chromium 110 and Safari 16.
import 'core-js/actual/array/at'
import 'core-js/actual/array/find-last'
import 'core-js/actual/array/find-last-index'
import 'core-js/actual/array/to-reversed'
import 'core-js/actual/array/to-sorted'
import 'core-js/actual/array/to-spliced'
import 'core-js/actual/array/with'
import 'core-js/actual/object/has-own'
import 'core-js/actual/string/at'

// Before Chromium 105 the theme doesn't see a window close: the second of two taps would press what lies below. What the
// app itself clicks, as to open the phone's photos, is no tap.
let closedAt = -Infinity
const { close } = HTMLDialogElement.prototype
HTMLDialogElement.prototype.close = function (value) {
  if (this.open) closedAt = performance.now()
  close.call(this, value)
}
window.addEventListener(
  'click',
  (event) => {
    if (!event.isTrusted || performance.now() - closedAt > 300) return
    event.preventDefault()
    event.stopPropagation()
  },
  true,
)
