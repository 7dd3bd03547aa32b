import { parseServerTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { Loader } from '#/core/Loader'
import type { Failure } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { openDocument } from '#/user/controllers/openDocument'
import type { TicketDetail, TicketFileRow, TicketMessage, TicketProductRow } from '#/user/models/tickets/tickets'
import { downloadFileAttachments } from '#/user/repository/serviceDesk'
import { getTicket, getTicketFiles, getTicketMessages, getTicketProducts } from '#/user/repository/tickets'

const reopenPeriod = 48 * 60 * 60 * 1000

/** One ticket with all that belongs to it. */
export class TicketDetailController extends Loader<TicketDetail | null> {
  products: TicketProductRow[] = []
  files: TicketFileRow[] = []
  /** Why some of these may be missing. */
  partsFailure?: Failure
  /** What the customer and the store have written. */
  readonly history: Loader<TicketMessage[]>
  isDownloading = false

  constructor(
    readonly user: UserModel,
    readonly id: string,
  ) {
    super(async () => {
      const [ticket, products, files] = await Promise.all([getTicket(id), getTicketProducts(id), getTicketFiles(id)])
      this.products = products.value ?? this.products
      this.files = files.value ?? this.files
      this.partsFailure = products.failure ?? files.failure
      return ticket
    })
    this.history = new Loader(() => getTicketMessages(id))
  }

  /** The customer comes back, or tries once more. */
  reload = () => Promise.all([this.load(), this.history.load()])

  get isResolved() {
    return this.value?.status === 'Resolvido'
  }

  /** For two days after the ticket was closed. */
  get canReopen() {
    const closed = parseServerTime(this.value?.closed)
    return this.isResolved && !!closed && shopNow() <= closed.getTime() + reopenPeriod
  }

  get customerName() {
    return this.user.newName
  }

  /** Saved, never shown in the app: whoever sent it could make it act as the app. */
  uploadAnexo = ({ id, name }: TicketFileRow) =>
    this.runWithFlag('isDownloading', async () => {
      const isThere = !!name && (await openDocument(downloadFileAttachments(this.id, id), name, 'application/octet-stream'))
      if (!isThere) OurSnackbar.snackBarOf(true, 'Falha ao baixar anexo, tente novamente')
    })
}
