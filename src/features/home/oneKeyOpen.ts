/** Loaded when first needed. Whoever asked for it with a tap hears of a failure too. */
export const oneKeyOpen = async (isTap = false) => (await import('@/features/doors')).quickOpen(isTap)
