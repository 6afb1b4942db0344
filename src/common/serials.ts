/** For the `formatter` of a field for a serial or card number. `type="digit"` would drop the digits behind a point. */
export const serialIn = (text: string) => text.normalize('NFKC').replace(/\D/g, '')
