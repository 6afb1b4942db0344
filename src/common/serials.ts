/** For a field's `formatter`: takes a serial or card number out of a message, such as 设备1700000009，装在3栋. */
export function serialIn(text: string) {
  const plain = text.normalize('NFKC')
  const numbers = plain.match(/\d+/g) ?? []
  // Shorter ones are parts of it, as in 1700-0000-09.
  const whole = /\p{L}/u.test(plain) && numbers.find((number) => number.length > 7)
  return whole || numbers.join('')
}
