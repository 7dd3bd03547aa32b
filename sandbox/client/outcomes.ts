/** The shape in which the services answer. */
export const accepted = (value?: unknown, message = '') => ({ results: { response: true, message, value } })

export const refused = (message: string, value?: unknown) => ({
  results: { response: false, message, value, validacoes: [{ mensagem: message }] },
})
