import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { ProfessionModel } from '#/core/models/ProfessionModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

const other: ProfessionModel = { id: '0', profissao: 'Outros' }

/** Asks for the customer's profession after an order, and rewards the answer with points. */
export class ProfessionController extends ChangeNotifier {
  /** Always contains "Outros", so that customers can type their profession even if the service's list doesn't load. */
  professions = [other]
  chosenProfession: ProfessionModel | undefined
  /** What the customer has typed after choosing "Outros". */
  typedProfession = ''
  isSending = false
  /** True after a try to send the form without a choice, until the customer chooses something. */
  isSelectionErrorShown = false

  constructor(readonly order: FinishOrderModel) {
    super()
    void this.#loadProfessions()
  }

  get isOtherChosen() {
    return this.chosenProfession === other
  }

  chooseProfession = (profession: ProfessionModel | undefined) => {
    this.chosenProfession = profession
    this.typedProfession = ''
    this.isSelectionErrorShown = false
    this.notifyListeners()
  }

  setTypedProfession = (text: string) => {
    this.typedProfession = text
    this.notifyListeners()
  }

  sendProfessionIfChosen = async () => {
    const { chosenProfession } = this
    this.isSelectionErrorShown = !chosenProfession
    this.notifyListeners()
    if (chosenProfession) await this.runWithFlag('isSending', () => this.#sendProfession(chosenProfession))
  }

  async #sendProfession(chosen: ProfessionModel) {
    const { idClient } = this.order.orderInfoClient
    // If the customer has chosen "Outros", they have typed their profession.
    const profession = this.isOtherChosen ? { id: '', profissao: this.typedProfession.trim() } : chosen
    const request = this.#buildProfessionRequest(profession)
    const { isDone, message } = await sendAndVerify({
      queue: `profession ${idClient}`,
      send: () => ClientRepository.saveJob(request),
      // Only customers without a profession are asked, so any profession in their record is the one that was sent.
      isApplied: async () => !!(await ClientRepository.getCustomer(idClient))?.profession,
      failureText: 'Falha ao enviar profissão',
    })
    if (!isDone) return showError(message)
    showInfo('Parabéns você ganhou 10 Kudora\nProfissão enviada com sucesso!')
    const { user } = scope.userController
    if (user) user.profession = profession // otherwise the app would ask again after the next order
  }

  #buildProfessionRequest({ id, profissao }: ProfessionModel) {
    const { order, isOtherChosen } = this
    // The service expects either the id of a profession from its list, or the typed text.
    return {
      codCliente: order.orderInfoClient.idClient,
      codPedido: Number(order.orderId),
      idProfissao: isOtherChosen ? null : Number(id),
      profissao: isOtherChosen ? profissao : null,
    }
  }

  async #loadProfessions() {
    const professions = await ClientRepository.getProfession()
    const hasChoice = professions.length > 1 // otherwise the customer has to type their profession
    if (hasChoice) this.professions = [...professions, other]
    this.notifyListeners()
  }
}
