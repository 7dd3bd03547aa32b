import { hasNetwork } from '#/platform/network'

/** Whether the store will call, in words for the customer. Without an answer nobody can tell. */
export const requestOutcomes = {
  sent: { title: 'Seus dados foram enviados com sucesso.', text: 'Em breve entraremos em contato.' },
  failed: { title: 'Ops! Não foi possível enviar seus dados.', text: 'Tente novamente dentro de instantes.' },
  unclear: {
    title: 'Ainda não sabemos se seus dados chegaram.',
    text: 'Se não ligarmos até o próximo dia útil, envie novamente.',
  },
}

export type RequestOutcome = keyof typeof requestOutcomes

/** What became of a request to be called; `send` gives nothing without an answer. Never sent twice: the store would call twice. */
export async function requestCall(send: () => Promise<unknown>): Promise<RequestOutcome> {
  if (!(await hasNetwork())) return 'failed'
  const answer = await send()
  if (answer === undefined) return 'unclear'
  return answer ? 'sent' : 'failed'
}
