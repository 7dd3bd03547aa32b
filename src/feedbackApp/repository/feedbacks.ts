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

// Each gives whether anybody answered. What they answer is not the customer's business, who can't change it.

export const saveFeedback = (feedback: Feedback) =>
  wasAnswered(post(Environment.urlAux, '/feedbacks', feedback, { token: 'aux' }))

/** Tells the store's people in their chat: a foreign company, which gets none of the store's keys. */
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

const wasAnswered = (answer: Promise<unknown>) =>
  answer.then(
    () => true,
    () => false,
  )
