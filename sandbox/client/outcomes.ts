// Most services answer in this form. If they refuse a request, `response` is false.
export const accepted = (value?: unknown, message = '') => ({ results: { response: true, message, value } })

export const refused = (message: string, value?: unknown) => ({
  results: { response: false, message, value, validacoes: [{ mensagem: message }] },
})

/** The message of a refusal that names the wrong field of the request, so that a failing test tells the reason. */
export const wrongField = (name: string) => `Campo incorreto: ${name}`
