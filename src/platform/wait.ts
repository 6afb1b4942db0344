/** Resolves after `ms`. To limit another wait, use `Promise.race([answer, wait(ms)])`. */
export const wait = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms))
