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

/** Whether the store has it. Never sent twice by itself. */
export const saveFeedback = (feedback: Feedback) =>
  post(Environment.urlAux, '/feedbacks', feedback, { token: 'aux' }).then(
    answer => answer.status >= 200 && answer.status < 300,
    () => false,
  )

/** Tells the store's people in their chat: a foreign company, which gets none of the store's keys. */
export async function sendTeamsFeedback(webhook: string, feedback: Feedback) {
  const { codCli, rate, category, message, userName, platform, email, phone, versionApp } = feedback
  const text = [
    `CodCliente: ${codCli} / ${platform} / ${versionApp}`,
    `Nome: ${userName}`,
    `Email: ${email}`,
    `Telefone: ${phone}`,
    `Nota: ${rate}`,
    `Categoria: ${category}`,
    `Mensagem: ${message}`,
  ].join(' \n\n ')
  await post(webhook, '', { type: 'message', text }, { token: 'none' }).catch(() => undefined)
}
