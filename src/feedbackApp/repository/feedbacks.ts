import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'

export interface Feedback {
  codCli: string
  /** "1" to "5". */
  rate: string
  category: string
  message: string
  userName: string
  platform: string
  email: string
  phone: string
  versionApp: string
}

export const saveFeedback = (feedback: Feedback) =>
  wasAnswered(post(Environment.urlAux, '/feedbacks', feedback, { token: 'aux' }))

/** Posts the feedback in the staff's chat. Another company runs the chat, so it must not get the store's token. */
export function sendTeamsFeedback(webhook: string, feedback: Feedback) {
  const { codCli, rate, category, message, userName, platform, email, phone, versionApp } = feedback
  const text = [
    `CodCliente: ${codCli} / ${platform} / ${versionApp}`,
    `Nome: ${userName}`,
    `Email: ${email}`,
    `Telefone: ${phone}`,
    `Nota: ${rate}`,
    `Categoria: ${category}`,
    `Mensagem: ${message.replaceAll('\n', ' \n\n ')}`,
  ].join(' \n\n ')
  return wasAnswered(post(webhook, '', { type: 'message', text }, { token: 'none' }))
}

/** An error status counts as an answer too, because the customer couldn't do better by sending the feedback again. */
async function wasAnswered(request: Promise<unknown>) {
  try {
    await request
    return true
  } catch {
    return false
  }
}
