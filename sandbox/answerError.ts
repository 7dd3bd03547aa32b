import type { ErrorHandler } from 'hono'

/** Answers 400 if the address or the body of a request can't be parsed. Any other error is a fault of the stand-in: 500. */
export const answerError: ErrorHandler = (error, c) => {
  if (error instanceof URIError || error instanceof SyntaxError) return c.text('Unreadable request', 400)
  console.error(error)
  return c.text('Internal Server Error', 500)
}
