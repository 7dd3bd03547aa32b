import { Data } from '#/appConfig/Data'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { escapeHtml } from '#/core/functions/escapeHtml'
import type { UserModel } from '#/core/models/UserModel'
import { appVersion, Environment, isAndroid } from '#/core/settings'
import { type Feedback, saveFeedback, sendTeamsFeedback } from '#/feedbackApp/repository/feedbacks'
import { findOrCreateDeskContact } from '#/user/controllers/tickets/findOrCreateDeskContact'
import { createIncident } from '#/user/repository/serviceDesk'

export const categories = ['Dúvida', 'Erro no APP', 'Problemas na entrega', 'Reclamação', 'Sugestão', 'Outros'] as const
type Category = (typeof categories)[number]

/** What somebody should answer becomes a ticket, filed under these codes of the service desk. */
const ticketCategories: Partial<Record<Category, number>> = { Dúvida: 193, Reclamação: 143, 'Problemas na entrega': 736 }

export class FeedBackController extends ChangeNotifier {
  /** 1 to 5; 0 while none is chosen. */
  rating = 0
  category?: Category
  opinion = ''
  isSending = false

  constructor(readonly user: UserModel) {
    super()
  }

  /** For the greeting: a company is greeted by its buyer's first name. */
  get userName() {
    const { isPerson, newName } = this.user
    return newName
      .split(' ')
      .slice(0, isPerson ? 2 : 1)
      .join(' ')
  }

  setFields(chosen: Partial<Pick<FeedBackController, 'rating' | 'category' | 'opinion'>>) {
    Object.assign(this, chosen)
    this.notifyListeners()
  }

  /** What the customer has yet to choose, if anything. */
  get missingFieldsText() {
    if (!this.category && !this.rating) return 'Escolha uma categoria e dê uma nota'
    if (!this.category) return 'Escolha uma categoria'
    return this.rating ? undefined : 'Escolha uma nota'
  }

  /** False when nobody could be reached: only then may it be sent again. None for a second tap. */
  sendFeedback = () =>
    this.runWithFlag('isSending', async () => {
      const feedback = this.#feedback
      const isRecorded = await saveFeedback(feedback)
      const isTold = sendTeamsFeedback(Data.appConfig.urlWebHookFeedback || Environment.chatWebhook, feedback)
      if (!isRecorded && !(await isTold)) return false
      // the service desk takes its time
      void this.#openTicket(feedback)
      return true
    })

  async #openTicket({ rate, message, platform }: Feedback) {
    const category = ticketCategories[this.category!]
    if (!category) return
    const text = [
      `<p>Plataforma: ${platform} - Versão ${appVersion}</p><br>`,
      `<p>Nota: ${rate}</p><br>`,
      `<p>Mensagem: ${escapeHtml(message)}</p><br>`,
    ].join('')
    const subject = 'Comentário recebido através do aplicativo'
    await createIncident({ subject, contact: await findOrCreateDeskContact(this.user), text, product: 735, category })
  }

  get #feedback(): Feedback {
    const { idClient, name, buyerName, email, dddCellPhone, phone } = this.user
    return {
      codCli: String(idClient),
      rate: String(this.rating),
      category: this.category!,
      message: this.opinion,
      userName: name || buyerName,
      platform: isAndroid ? 'Android' : 'IOS',
      email,
      phone: dddCellPhone + phone,
      versionApp: appVersion,
    }
  }
}
