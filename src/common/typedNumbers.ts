// Cleans numbers that users type, paste or fill in automatically.

/** A pattern for the first three digits of mainland mobile numbers. */
export const mobilePrefix = '13\\d|14[579]|15[0-35-9]|16[2567]|17[0-8]|18\\d|19[0-35-9]'

/** Removes spaces and invisible characters, and turns full-width digits and brackets into plain ones. */
export const withoutBlanks = (number: string) => number.normalize('NFKC').replaceAll(/[\s\p{Cf}]/gu, '')

/** For a field's `formatter`: unlike `maxlength`, it removes the spaces before it cuts the number. */
export const withoutBlanksUpTo = (length: number) => (text: string) => withoutBlanks(text).slice(0, length)

/** The card numbers in one field, joined by ",". They may contain blanks, such as 04 A3 2F 1B. */
export const cardNumbersIn = (text: string) =>
  text
    .normalize('NFKC')
    .split(/[,;、]/)
    .map((card) => card.trim())
    .filter(Boolean)
    .join()

/** For a field's `formatter`: in many languages the phone's number pad has a comma but no point. */
export const withPoints = (text: string) => text.normalize('NFKC').replace(/[,。]/g, '.')

/** Removes dashes and +86 from a mainland mobile number. Other numbers keep their dashes: an extension may follow. */
export function plainPhone(text: string) {
  const number = withoutBlanks(text)
  const mobile = number.replaceAll(/\p{Pd}/gu, '').replace(/^(\+|00)?86/, '')
  return /^1\d{10}$/.test(mobile) ? mobile : number
}
