import { Data } from '#/appConfig/Data'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { escapeHtml } from '#/core/functions/escapeHtml'
import type { UserModel } from '#/core/models/UserModel'
import { appVersion, Environment, isAndroid } from '#/core/settings'
import { type Feedback, saveFeedback, sendTeamsFeedback } from '#/feedbackApp/repository/feedbacks'
import { findOrCreateDeskContactId } from '#/user/controllers/tickets/findOrCreateDeskContactId'
import { createIncident } from '#/user/repository/serviceDesk'

export const categories = ['Dúvida', 'Erro no APP', 'Problemas na entrega', 'Reclamação', 'Sugestão', 'Outros'] as const
type Category = (typeof categories)[number]

/** Feedback in these categories also creates a ticket at the service desk, which has these numbers for the categories. */
const ticketCategories: Partial<Record<Category, number>> = { Dúvida: 193, Reclamação: 143, 'Problemas na entrega': 736 }

/** The service desk files each ticket under a product. This one stands for feedback about the app. */
const deskProductId = 735

export class FeedBackController extends ChangeNotifier {
  /** From 1 to 5, or 0 if the customer hasn't chosen a rating yet. */
  rating = 0
  category?: Category
  opinion = ''
  isSending = false

  constructor(readonly user: UserModel) {
    super()
  }

  /** The name in the greeting, such as "Ana Souza" for a person or "Ana" for the buyer of a company. */
  get userName() {
    const { isPerson, newName: fullName } = this.user
    const wordCount = isPerson ? 2 : 1 // the buyer of a company is greeted by their first name
    return fullName.split(' ').slice(0, wordCount).join(' ')
  }

  setFields(fields: Partial<Pick<FeedBackController, 'rating' | 'category' | 'opinion'>>) {
    Object.assign(this, fields)
    this.notifyListeners()
  }

  /** Asks the customer for what is still missing. Undefined if the feedback can be sent. */
  get missingFieldsText() {
    if (!this.category && !this.rating) return 'Escolha uma categoria e dê uma nota'
    if (!this.category) return 'Escolha uma categoria'
    return this.rating ? undefined : 'Escolha uma nota'
  }

  /**
   * Sends the feedback to the store's service and to a chat of the staff. Returns true if one of them has answered, even with an
   * error. Otherwise returns false, and the customer may try again. Returns undefined if the feedback is already being sent.
   */
  sendFeedback = () =>
    this.runWithFlag('isSending', async () => {
      const feedback = this.#feedback
      const hasStoreAnswered = await saveFeedback(feedback)
      // the staff's chat always gets a copy, but the customer waits for the chat only if the store's service hasn't answered
      const chatRequest = sendTeamsFeedback(Data.appConfig.urlWebHookFeedback || Environment.chatWebhook, feedback)
      const hasArrived = hasStoreAnswered || (await chatRequest)
      if (hasArrived) void this.#createTicketIfNeeded(feedback) // without `await`, because the service desk is slow
      return hasArrived
    })

  async #createTicketIfNeeded({ rate, message, platform, category }: Feedback) {
    const ticketCategory = ticketCategories[category as Category]
    if (!ticketCategory) return // feedback in this category needs no ticket
    const text = [
      `<p>Plataforma: ${platform} - Versão ${appVersion}</p><br>`,
      `<p>Nota: ${rate}</p><br>`,
      `<p>Mensagem: ${escapeHtml(message)}</p><br>`,
    ].join('')
    const subject = 'Comentário recebido através do aplicativo'
    const contact = await findOrCreateDeskContactId(this.user)
    await createIncident({ subject, contact, text, product: deskProductId, category: ticketCategory })
  }

  get #feedback(): Feedback {
    const { idClient, name, buyerName, email, dddCellPhone, phone } = this.user
    return {
      codCli: String(idClient),
      rate: String(this.rating),
      category: this.category!,
      message: this.opinion,
      userName: name || buyerName,
      platform: isAndroid ? 'Android' : 'IOS', // a browser on a computer also counts as iOS
      email,
      phone: dddCellPhone + phone, // the mobile's area code, but the landline's number: the service may rely on it
      versionApp: appVersion,
    }
  }
}
