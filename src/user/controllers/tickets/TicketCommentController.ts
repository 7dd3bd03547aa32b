import { escapeHtml } from '#/core/functions/escapeHtml'
import { Loaded } from '#/core/Loaded'
import type { UserModel } from '#/core/models/UserModel'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { TicketDetail } from '#/user/models/tickets/tickets'
import { settled } from '#/user/repository/outcome'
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
  /** Messages that were there before; none while they are not known. */
  #known?: string[]
  /** The last try may have been heard. */
  #isUnclear = false

  constructor(
    readonly user: UserModel,
    readonly id: string,
    readonly purpose: TicketPurpose,
  ) {
    super(async () => {
      const [ticket, messages] = await Promise.all([getTicket(id), getTicketMessages(id)])
      this.#known = messages.value?.map(({ id }) => id)
      return ticket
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
    const contact = Number(this.user.oracleContactId)
    const isAnswer = this.purpose === 'answer'
    if (isAnswer && !contact) return false
    const text = escapeHtml(this.message)
    const change = {
      ...(isAnswer ? { primaryContact: { id: contact } } : {}),
      statusWithType: { status: { id: purposes[this.purpose].status } },
      threads: [threadOf(text)],
    }
    const { isDone, isUnclear } = await settled({
      of: `ticket ${this.id}`,
      looksFirst: this.#isUnclear,
      ask: () => updateStatusAndSendComment(this.id, change),
      holds: () => this.#hasArrived(text),
    })
    this.#isUnclear = isUnclear
    return isDone
  }

  /** The ticket itself tells: by a new message or, where the ones before could not be read, by the customer's last. */
  async #hasArrived(text: string) {
    const known = this.#known
    const own = (await getTicketMessages(this.id)).value?.filter(({ isOwn }) => isOwn)
    const added = known ? own?.filter(({ id }) => !known.includes(id)) : own?.slice(-1)
    return added?.some(message => wordsOf(message.text) === wordsOf(text))
  }
}
