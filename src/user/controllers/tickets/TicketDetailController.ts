import { parseServerDateTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { Loader } from '#/core/Loader'
import type { Failure } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { openDocument } from '#/user/controllers/openDocument'
import type { TicketDetail, TicketFileRow, TicketMessage, TicketProductRow } from '#/user/models/tickets/tickets'
import { downloadFileAttachments } from '#/user/repository/serviceDesk'
import { getTicket, getTicketFiles, getTicketMessages, getTicketProducts } from '#/user/repository/tickets'

const reopenPeriod = 48 * 60 * 60 * 1000

export class TicketDetailController extends Loader<TicketDetail | null> {
  products: TicketProductRow[] = []
  files: TicketFileRow[] = []
  /** Why products or files could not be loaded. */
  partsFailure?: Failure
  readonly history: Loader<TicketMessage[]>
  isDownloading = false

  constructor(
    readonly user: UserModel,
    readonly id: string,
  ) {
    super(async () => {
      const [ticket, products, files] = await Promise.all([getTicket(id), getTicketProducts(id), getTicketFiles(id)])
      if (!ticket.value) return ticket
      // a list that isn't found may exist all the same, if the service is down
      if (products.value && !products.isNotFound) this.products = products.value
      if (files.value && !files.isNotFound) this.files = files.value
      this.partsFailure = products.failure ?? files.failure
      return ticket
    })
    this.history = new Loader(() => getTicketMessages(id))
  }

  reload = () => Promise.all([this.load(), this.history.load()])

  refreshAll = () => Promise.all([this.refresh(), this.history.refresh()])

  /** False if the status is written in capitals. The customer can then still answer the ticket, but not reopen it. */
  get isResolved() {
    return this.value?.status === 'Resolvido'
  }

  /** True for two days after the ticket was closed. */
  get canReopen() {
    const closed = parseServerDateTime(this.value?.closed)
    return this.isResolved && !!closed && shopNow() <= closed.getTime() + reopenPeriod
  }

  get customerName() {
    return this.user.newName
  }

  /** Despite its name, downloads a file that is attached to the ticket. */
  uploadAnexo = ({ id, name }: TicketFileRow) =>
    this.runWithFlag('isDownloading', async () => {
      // with this type, the file never opens inside the app, where a script in an HTML file would have the app's rights
      const type = 'application/octet-stream'
      const isDownloaded = !!name && (await openDocument(downloadFileAttachments(this.id, id), name, type))
      if (!isDownloaded) showError('Falha ao baixar anexo, tente novamente')
    })
}
