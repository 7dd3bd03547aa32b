import { hasNetwork } from '#/platform/network'

/** Texts for each outcome of a customer's request for a call. `unclear` means that the service hasn't answered. */
export const callRequestTexts = {
  sent: { title: 'Seus dados foram enviados com sucesso.', text: 'Em breve entraremos em contato.' },
  failed: { title: 'Ops! Não foi possível enviar seus dados.', text: 'Tente novamente dentro de instantes.' },
  unclear: {
    title: 'Ainda não sabemos se seus dados chegaram.',
    text: 'Se não ligarmos até o próximo dia útil, envie novamente.',
  },
}

export type CallRequestOutcome = keyof typeof callRequestTexts

/** Sends a customer's request for a call only once: if the answer got lost, a second request might cause a second call. */
export async function sendPhoneCallRequest(send: () => Promise<unknown>): Promise<CallRequestOutcome> {
  const isOffline = !(await hasNetwork())
  if (isOffline) return 'failed'
  const answer = await send().catch(() => undefined)
  const hasNoAnswer = answer === undefined
  if (hasNoAnswer) return 'unclear' // the request may have arrived
  const isAccepted = !!answer // a refusal is `false` or `null`
  return isAccepted ? 'sent' : 'failed'
}
