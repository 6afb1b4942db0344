/** Opens the nearest door. The code loads on first use. Failures are shown only if the user has tapped for it. */
export const oneKeyOpen = async (isTap = false) => (await import('@/features/doors')).quickOpen(isTap)
