/** Local time in the server's format, "YYYY-MM-DD HH:mm:ss". */
export const timeText = (time: Date) =>
  new Date(time.getTime() - time.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')
