// Most services answer in this form. If they refuse a request, `response` is false.
export const accepted = (value?: unknown, message = '') => ({ results: { response: true, message, value } })

export const refused = (message: string, value?: unknown) => ({
  results: { response: false, message, value, validacoes: [{ mensagem: message }] },
})
