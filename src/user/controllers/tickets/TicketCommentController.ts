import { escapeHtml } from '#/core/functions/escapeHtml'
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import type { TicketDetail, TicketMessage } from '#/user/models/tickets/tickets'
import { buildThread, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { extractText } from './extractText'
import { sendFiles } from './sendFiles'

/** What a message does to its ticket: the status that the desk then gives it, and how a failure is told. */
const purposes = {
  answer: { status: 8, failure: 'Ops! Falha ao enviar comentário' },
  reopen: { status: 108, failure: 'Ops! Falha ao reabrir ticket' },
  finalize: { status: 2, failure: 'Ops! Falha ao finalizar ticket' },
}

type TicketPurpose = keyof typeof purposes

/** A message that a customer writes to a ticket. */
export class TicketCommentController extends Loader<TicketDetail | null> {
  message = ''
  files: File[] = []
  /** A message was to be sent without a text. */
  isMessageMissing = false
  isSending = false
  /** Those of the ticket; none while they are not known. */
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
    const write = (text: string) => this.#sendComment(text)
    this.#sendOnce = createEntryOnce({
      queue: `ticket ${id} ${purpose}`,
      getKnownEntries: () => this.#messages ?? [],
      getCode: message => message.id,
      // after the desk has answered, the same words are another answer
      fetchEntries: async () => {
        const { value: messages } = await getTicketMessages(id)
        return messages?.slice(messages.findLastIndex(({ isOwn }) => !isOwn) + 1)
      },
      isSame: (message, text) => extractText(message.text) === extractText(text),
      create: write,
      change: (_, text) => write(text),
    })
  }

  setFields(written: Partial<Pick<TicketCommentController, 'message' | 'files'>>) {
    Object.assign(this, written)
    this.isMessageMissing &&= !this.message
    this.notifyListeners()
  }

  /** Whether the desk has the message. Files that failed are told, and sent no second time. */
  send = async () => {
    this.isMessageMissing = !this.message
    this.notifyListeners()
    if (this.isMessageMissing) return false
    const notice = noticeForCurrentCustomer()
    const isSent = await this.runWithFlag('isSending', async () => {
      if (!(await this.#sendMessage())) return false
      if (!(await sendFiles(this.id, this.files))) notice(true, 'Nem todos os anexos foram enviados')
      return true
    })
    if (isSent === false) notice(true, purposes[this.purpose].failure)
    return !!isSent
  }

  async #sendMessage() {
    if (this.purpose === 'answer' && !Number(this.user.oracleContactId)) return false
    // the same words may stand there from before
    this.#messages ??= (await getTicketMessages(this.id)).value
    return (await this.#sendOnce(escapeHtml(this.message))).isDone
  }

  #sendComment(text: string) {
    return updateStatusAndSendComment(this.id, {
      ...(this.purpose === 'answer' ? { primaryContact: { id: Number(this.user.oracleContactId) } } : {}),
      statusWithType: { status: { id: purposes[this.purpose].status } },
      threads: [buildThread(text)],
    })
  }
}
