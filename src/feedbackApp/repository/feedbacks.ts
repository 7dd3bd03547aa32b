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
  hasBeenAnswered(post(Environment.urlAux, '/feedbacks', feedback, { token: 'aux' }))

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
  ].join(' \n\n ') // the chat shows a single line break as a space
  return hasBeenAnswered(post(webhook, '', { type: 'message', text }, { token: 'none' }))
}

async function hasBeenAnswered(request: Promise<unknown>) {
  try {
    await request
    return true // even after an error status, because sending the feedback again wouldn't help
  } catch {
    return false
  }
}
