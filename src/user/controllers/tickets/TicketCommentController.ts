import { escapeHtml } from '#/core/functions/escapeHtml'
import { Loaded } from '#/core/Loaded'
import type { UserModel } from '#/core/models/UserModel'
import { newEntry } from '#/user/controllers/newEntry'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { TicketDetail, TicketMessage } from '#/user/models/tickets/tickets'
import { threadOf, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { sendFiles } from './sendFiles'
import { wordsOf } from './wordsOf'

/** What a message does to its ticket: the status that the desk then gives it, and how a failure is told. */
const purposes = {
  answer: { status: 8, failure: 'Ops! Falha ao enviar comentário' },
  reopen: { status: 108, failure: 'Ops! Falha ao reabrir ticket' },
  finalize: { status: 2, failure: 'Ops! Falha ao finalizar ticket' },
}

type TicketPurpose = keyof typeof purposes

/** A message that a customer writes to a ticket. */
export class TicketCommentController extends Loaded<TicketDetail | null> {
  message = ''
  files: File[] = []
  /** A message was to be sent without a text. */
  isMessageMissing = false
  isSending = false
  /** Those of the ticket; none while they are not known. */
  #messages?: TicketMessage[]
  #write: (text: string) => Promise<{ isDone: boolean }>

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
    const write = (text: string) => this.#ask(text)
    this.#write = newEntry({
      of: `ticket ${id} ${purpose}`,
      before: () => this.#messages ?? [],
      codeOf: message => message.id,
      // after the desk has answered, the same words are another answer
      read: async () => {
        const { value: messages } = await getTicketMessages(id)
        return messages?.slice(messages.findLastIndex(({ isOwn }) => !isOwn) + 1)
      },
      isSame: (message, text) => wordsOf(message.text) === wordsOf(text),
      create: write,
      change: (_, text) => write(text),
    })
  }

  change(written: Partial<Pick<TicketCommentController, 'message' | 'files'>>) {
    Object.assign(this, written)
    this.isMessageMissing &&= !this.message
    this.notifyListeners()
  }

  /** Whether the desk has the message. Files that failed are told, and sent no second time. */
  send = async () => {
    this.isMessageMissing = !this.message
    this.notifyListeners()
    if (this.isMessageMissing) return false
    const notice = noticeForPresent()
    const isSent = await this.during('isSending', async () => {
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
    return (await this.#write(escapeHtml(this.message))).isDone
  }

  #ask(text: string) {
    return updateStatusAndSendComment(this.id, {
      ...(this.purpose === 'answer' ? { primaryContact: { id: Number(this.user.oracleContactId) } } : {}),
      statusWithType: { status: { id: purposes[this.purpose].status } },
      threads: [threadOf(text)],
    })
  }
}
