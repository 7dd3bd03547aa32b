import { hasNetwork } from '#/platform/network'

/** Whether the store will call, in words for the customer. Without an answer nobody can tell. */
export const callRequestTexts = {
  sent: { title: 'Seus dados foram enviados com sucesso.', text: 'Em breve entraremos em contato.' },
  failed: { title: 'Ops! Não foi possível enviar seus dados.', text: 'Tente novamente dentro de instantes.' },
  unclear: {
    title: 'Ainda não sabemos se seus dados chegaram.',
    text: 'Se não ligarmos até o próximo dia útil, envie novamente.',
  },
}

export type CallRequestOutcome = keyof typeof callRequestTexts

/** What became of a request to be called; `send` gives nothing without an answer. Never sent twice: the store would call twice. */
export async function sendCallRequest(send: () => Promise<unknown>): Promise<CallRequestOutcome> {
  if (!(await hasNetwork())) return 'failed'
  const answer = await send()
  if (answer === undefined) return 'unclear'
  return answer ? 'sent' : 'failed'
}
