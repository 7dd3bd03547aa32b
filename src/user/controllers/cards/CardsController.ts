import { scope } from '#/appConfig/scope'
import { encrypted, testNetwork } from '#/core/functions/Functions'
import { runUnlessUndone } from '#/core/functions/runUnlessUndone'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { updateCards } from '#/user/controllers/customerLoaders'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { deleteCreditCard } from '#/user/repository/cards'
import { sendAndVerify } from '#/user/repository/outcome'
import { noConnectionText } from './CardFormController'

/** Milliseconds in which a removal can be taken back. */
const undoTime = 4000

/** Cards that are about to go, though their page is opened anew. */
const cardsBeingRemoved = new Set<number>()

/** The customer's saved cards. */
export class CardsController extends PreloadedList<CreditCartModel> {
  constructor(readonly customer: number) {
    super(updateCards, scope.userController.user?.cards)
  }

  /** None once somebody else is signed in. */
  get #user() {
    const { user } = scope.userController
    return user?.idClient === this.customer ? user : undefined
  }

  get cards() {
    return this.#user?.cards.filter(({ idCard }) => !cardsBeingRemoved.has(idCard)) ?? []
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
    if (!hasNetwork) return OurSnackbar.snackBarOf(true, noConnectionText)

    const hide = (isHidden: boolean) => {
      if (isHidden) cardsBeingRemoved.add(card.idCard)
      else cardsBeingRemoved.delete(card.idCard)
      scope.userController.notifyListeners()
    }
    hide(true)
    const notice = noticeForCurrentCustomer()
    const undo = runUnlessUndone(undoTime, async () => {
      const refusal = await this.#sendRemoval(card)
      hide(false)
      if (refusal) notice(true, refusal)
    })
    OurSnackbar.snackBarOf(false, 'Cartão removido com sucesso', {
      seconds: 3,
      action: { label: 'Desfazer', run: () => undo() && hide(false) },
    })
  }

  /** Gives why the card stays, if it does. */
  async #sendRemoval({ idCard, cardNumber }: CreditCartModel) {
    const { isDone, message } = await sendAndVerify({
      queue: `cards ${this.customer}`,
      send: () => deleteCreditCard(encrypted(cardNumber), encrypted(String(this.customer))),
      isApplied: async () => (await updateCards()).value?.every(card => card.idCard !== idCard),
      failureText: 'Falha ao remover cartão',
    })
    if (!isDone) return message
    if (this.#user) this.#user.cards = this.#user.cards.filter(card => card.idCard !== idCard)
    void updateCards()
  }
}
