// Numbers as people type, paste and fill them in.

/** The first three digits of a mainland mobile number, as part of a pattern. */
export const mobilePrefix = '13\\d|14[579]|15[0-35-9]|16[2567]|17[0-8]|18\\d|19[0-35-9]'

/** A number written, pasted or filled in with blanks or invisible marks, without them, and in plain digits and brackets. */
export const withoutBlanks = (number: string) => number.normalize('NFKC').replaceAll(/[\s\p{Cf}]/gu, '')

/** For a field's `formatter`: unlike `maxlength`, it cuts a number only once its blanks are gone. */
export const numberUpTo = (length: number) => (text: string) => withoutBlanks(text).slice(0, length)

/** For a field's `formatter`: in many languages the phone's number pad has a comma alone. */
export const withPoints = (text: string) => text.normalize('NFKC').replace(/[,。]/g, '.')

/** A mainland mobile number without dashes and +86. Any other number keeps its dashes: an extension may follow. */
export function plainPhone(text: string) {
  const number = withoutBlanks(text)
  const mobile = number.replaceAll(/\p{Pd}/gu, '').replace(/^(\+|00)?86/, '')
  return /^1\d{10}$/.test(mobile) ? mobile : number
}
