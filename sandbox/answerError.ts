import type { ErrorHandler } from 'hono'

/** An address or a body that can't be read is the fault of whoever sent it. */
export const answerError: ErrorHandler = (error, c) => {
  if (error instanceof URIError || error instanceof SyntaxError) return c.text('Unreadable request', 400)
  console.error(error)
  return c.text('Internal Server Error', 500)
}
