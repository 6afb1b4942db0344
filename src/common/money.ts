/** Adds amounts in yuan. Adding whole cents avoids rounding errors. */
export const sumOf = (amounts: readonly (string | number)[]) =>
  amounts.reduce<number>((cents, amount) => cents + (Math.round(Number(amount) * 100) || 0), 0) / 100

/** The sum as the text of an amount to pay, such as "12.50". It is at least 0. */
export const totalOf = (fees: readonly (string | number)[]) => Math.max(sumOf(fees), 0).toFixed(2)
