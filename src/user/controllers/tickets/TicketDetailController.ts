import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { openFile } from '#/platform/files'
import type { TicketDetail, TicketFileRow, TicketMessage, TicketProductRow } from '#/user/models/tickets/tickets'
import { downloadFileAttachments } from '#/user/repository/serviceDesk'
import { getTicket, getTicketFiles, getTicketMessages, getTicketProducts } from '#/user/repository/tickets'

const twoDays = 48 * 60 * 60 * 1000

/** One ticket with all that belongs to it. */
export class TicketDetailController extends ChangeNotifier {
  ticket?: TicketDetail
  products: TicketProductRow[] = []
  files: TicketFileRow[] = []
  messages: TicketMessage[] = []
  isLoading = false
  isDownloading = false

  constructor(
    readonly user: UserModel,
    readonly id: string,
  ) {
    super()
    void this.getTicketDetail()
  }

  /** What is shown stays while it is read anew, and where it can't be. */
  getTicketDetail = () =>
    this.during('isLoading', async () => {
      const [ticket, products, files, messages] = await Promise.all([
        getTicket(this.id),
        getTicketProducts(this.id),
        getTicketFiles(this.id),
        getTicketMessages(this.id),
      ])
      this.ticket = ticket ?? this.ticket
      this.products = products ?? this.products
      this.files = files ?? this.files
      this.messages = messages ?? this.messages
    })

  get isResolved() {
    return this.ticket?.status === 'Resolvido'
  }

  /** For two days after the ticket was closed, by the phone's clock. */
  get canReopen() {
    const closed = Date.parse(this.ticket?.closed.replace(/Z$/, '') ?? '')
    return this.isResolved && Date.now() <= closed + twoDays
  }

  get customerName() {
    const { typePerson, name, buyerName } = this.user
    return typePerson === 'F' ? name : buyerName
  }

  /** Saved, never shown in the app: whoever sent it could make it act as the app. */
  uploadAnexo = ({ id, name }: TicketFileRow) =>
    this.during('isDownloading', async () => {
      const bytes = name ? await downloadFileAttachments(this.id, id) : undefined
      if (bytes) openFile(new File([bytes], name, { type: 'application/octet-stream' }))
      else OurSnackbar.snackBarOf(true, 'Falha ao baixar anexo, tente novamente')
    })
}
