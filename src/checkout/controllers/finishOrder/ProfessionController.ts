import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { ProfessionModel } from '#/core/models/ProfessionModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

const other: ProfessionModel = { id: '0', profissao: 'Outros' }

/** Asks for the customer's profession after an order, and rewards the answer with points. */
export class ProfessionController extends ChangeNotifier {
  /** Contains "Outros" from the start, so that the customer can type a profession even if the service's list doesn't load. */
  professions = [other]
  chosen: ProfessionModel | undefined
  /** What the customer has typed after choosing "Outros". */
  typed = ''
  isSending = false
  /** True after a try to send the form without a choice. */
  isSelectionMissing = false

  constructor(readonly order: FinishOrderModel) {
    super()
    void this.#load()
  }

  get isOther() {
    return this.chosen === other
  }

  choose = (profession: ProfessionModel | undefined) => {
    this.chosen = profession
    this.typed = ''
    this.isSelectionMissing = false
    this.notifyListeners()
  }

  type = (text: string) => {
    this.typed = text
    this.notifyListeners()
  }

  send = async () => {
    this.isSelectionMissing = !this.chosen
    this.notifyListeners()
    if (this.chosen) await this.runWithFlag('isSending', () => this.#send(this.chosen!))
  }

  async #send(chosen: ProfessionModel) {
    const { order, isOther } = this
    const profissao = this.typed.trim()
    const { idClient } = order.orderInfoClient
    const job = {
      codCliente: idClient,
      codPedido: Number(order.orderId),
      idProfissao: isOther ? null : Number(chosen.id),
      profissao: isOther ? profissao : null,
    }
    const { isDone, message } = await sendAndVerify({
      queue: `profession ${idClient}`,
      send: () => ClientRepository.saveJob(job),
      // Only customers without a profession are asked, so any profession in their record is the one that was sent.
      isApplied: async () => !!(await ClientRepository.getCustomer(idClient))?.profession,
      failureText: 'Falha ao enviar profissão',
    })
    if (!isDone) return OurSnackbar.snackBarOf(true, message)
    OurSnackbar.snackBarOf(false, 'Parabéns você ganhou 10 Kudora\nProfissão enviada com sucesso!')
    // Without this, the app would ask again after the next order.
    const { user } = scope.userController
    if (user) user.profession = isOther ? { id: '', profissao } : chosen
  }

  async #load() {
    const professions = await ClientRepository.getProfession()
    if (professions.length > 1) this.professions = [...professions, other]
    this.notifyListeners()
  }
}
