import { scope } from '#/appConfig/scope'
import { encrypted, testNetwork } from '#/core/functions/Functions'
import { undoable } from '#/core/functions/undoable'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { OwnList } from '#/user/controllers/OwnList'
import { updateCards } from '#/user/controllers/ownData'
import { deleteCreditCard } from '#/user/repository/cards'
import { settled } from '#/user/repository/outcome'
import { noConnection } from './TypedCard'

/** Milliseconds in which a removal can be taken back. */
const patience = 4000

/** Cards that are about to go, though their page is opened anew. */
const leaving = new Set<number>()

/** The customer's saved cards. */
export class CardsController extends OwnList<CreditCartModel> {
  constructor(readonly customer: number) {
    super(updateCards, scope.userController.user?.cards)
  }

  /** None once somebody else is signed in. */
  get #user() {
    const { user } = scope.userController
    return user?.idClient === this.customer ? user : undefined
  }

  get cards() {
    return this.#user?.cards.filter(({ idCard }) => !leaving.has(idCard)) ?? []
  }

  /** Asks first; and can be taken back for a while. */
  deleteCard = async (card: CreditCartModel) => {
    let hasNetwork = false
    const isSure = await open('AppAlertDialog', {
      title: 'Tem certeza que deseja remover o cartão?',
      text: `**** ${card.cardNumber.slice(-4)}`,
      confirmLabel: 'Remover',
      onConfirm: async () => {
        hasNetwork = await testNetwork()
      },
    })
    if (!isSure) return
    if (!hasNetwork) return OurSnackbar.snackBarOf(true, noConnection)

    const hide = (isHidden: boolean) => {
      if (isHidden) leaving.add(card.idCard)
      else leaving.delete(card.idCard)
      scope.userController.notifyListeners()
    }
    hide(true)
    const notice = noticeForPresent()
    const undo = undoable(patience, async () => {
      const refusal = await this.#delete(card)
      hide(false)
      if (refusal) notice(true, refusal)
    })
    OurSnackbar.snackBarOf(false, 'Cartão removido com sucesso', {
      seconds: 3,
      action: { label: 'Desfazer', run: () => undo() && hide(false) },
    })
  }

  /** Gives why the card stays, if it does. */
  async #delete({ idCard, cardNumber }: CreditCartModel) {
    const { isDone, message } = await settled({
      of: `cards ${this.customer}`,
      ask: () => deleteCreditCard(encrypted(cardNumber), encrypted(String(this.customer))),
      holds: async () => (await updateCards()).value?.every(card => card.idCard !== idCard),
      failure: 'Falha ao remover cartão',
    })
    if (!isDone) return message
    if (this.#user) this.#user.cards = this.#user.cards.filter(card => card.idCard !== idCard)
    void updateCards()
  }
}
