import { ChangeNotifier } from '#/core/ChangeNotifier'
import { escapeHtml } from '#/core/functions/escapeHtml'
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { TicketDetail, TicketMessage } from '#/user/models/tickets/tickets'
import { buildThread, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { extractText } from './extractText'
import { sendFilesToTicket } from './sendFilesToTicket'

/** The reasons for a message, each with the status that its ticket gets and the text that is shown if it can't be sent. */
const purposes = {
  answer: { status: 8, failure: 'Ops! Falha ao enviar comentário' },
  reopen: { status: 108, failure: 'Ops! Falha ao reabrir ticket' },
  finalize: { status: 2, failure: 'Ops! Falha ao finalizar ticket' },
}

type TicketPurpose = keyof typeof purposes

/** Notifies its listeners when the files of a message were sent after its page was closed. The ticket may then have new files. */
export const lateFiles = new ChangeNotifier()

export class TicketCommentController extends Loader<TicketDetail | null> {
  message = ''
  files: File[] = []
  /** True if the customer has tried to send the message without a text. */
  isMessageMissing = false
  /** True while the message and its files are being sent. */
  isSending = false
  /** True while the message itself is being sent. Its files follow, which may take minutes. */
  isSendingMessage = false
  /** The ticket's earlier messages, to tell the customer's new message from them. Undefined until they have loaded. */
  #messages?: TicketMessage[]
  #sendOnce: (text: string) => Promise<{ isDone: boolean }>

  constructor(
    readonly user: UserModel,
    readonly id: string,
    readonly purpose: TicketPurpose,
  ) {
    super(async () => {
      const [ticket, messages] = await Promise.all([getTicket(id), getTicketMessages(id)])
      this.#messages = messages.value
      return ticket
    })
    this.#sendOnce = createEntryOnce({
      queue: `ticket ${id} ${purpose}`,
      getKnownEntries: () => this.#messages ?? [],
      getCode: message => message.id,
      // Finds out whether the message has arrived. Looks only at messages after the service desk's last answer: before that, the
      // customer may have sent the same text about another question.
      fetchEntries: async () => {
        const { value: messages } = await getTicketMessages(id)
        return messages && getMessagesAfterLastAnswer(messages)
      },
      isSame: (message, text) => extractText(message.text) === extractText(text),
      create: text => this.#sendMessageWithStatus(text),
      // a sent message can't be changed, so send the corrected text as a new message
      change: (_, text) => this.#sendMessageWithStatus(text),
    })
  }

  setFields(changes: Partial<Pick<TicketCommentController, 'message' | 'files'>>) {
    Object.assign(this, changes)
    if (this.message) this.isMessageMissing = false
    this.notifyListeners()
  }

  /**
   * Sends the message, then its files. Returns true if the service desk has received the message. If files fail, the customer
   * only gets a notice, so that they don't send the message again. They may close the page while the files are being sent.
   */
  sendMessageAndFiles = async () => {
    this.isMessageMissing = !this.message
    this.notifyListeners()
    if (this.isMessageMissing) return false
    const notice = prepareCustomerNotice()
    const isSent = await this.runWithFlag('isSending', async () => {
      const isMessageSent = await this.runWithFlag('isSendingMessage', () => this.#sendMessage())
      if (!isMessageSent) {
        notice.showError(purposes[this.purpose].failure)
        return false
      }
      const areFilesSent = await sendFilesToTicket(this.id, this.files)
      // Usually, the page closes when the files have arrived. If the customer has closed it before, only a notice tells them.
      const areFilesLate = this.isDisposed && this.files.length > 0
      if (areFilesLate) lateFiles.notifyListeners()
      if (!areFilesSent) notice.showError('Nem todos os anexos foram enviados')
      else if (areFilesLate) notice.showInfo('Anexos enviados')
      return true // the message has arrived, even if files are missing
    })
    return !!isSent // undefined if an earlier tap is still sending
  }

  async #sendMessage() {
    // the service desk needs the customer's contact id for an answer, but not to reopen or finalize a ticket
    const isContactMissing = !Number(this.user.oracleContactId)
    if (this.purpose === 'answer' && isContactMissing) return false
    // `#sendOnce` needs the earlier messages: after a lost answer, it could mistake one with the same text for the new message
    if (!this.#messages) this.#messages = (await getTicketMessages(this.id)).value
    const { isDone } = await this.#sendOnce(escapeHtml(this.message))
    return isDone
  }

  #sendMessageWithStatus(text: string) {
    // the service desk needs the customer's contact id only if they answer its question
    const contact = this.purpose === 'answer' ? { id: Number(this.user.oracleContactId) } : undefined
    return updateStatusAndSendComment(this.id, {
      primaryContact: contact,
      statusWithType: { status: { id: purposes[this.purpose].status } },
      threads: [buildThread(text)],
    })
  }
}

function getMessagesAfterLastAnswer(messages: TicketMessage[]) {
  const lastAnswer = messages.findLastIndex(({ isOwn }) => !isOwn)
  return messages.slice(lastAnswer + 1)
}
