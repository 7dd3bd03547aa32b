import { scope } from '#/appConfig/scope'
import { encrypted, testNetwork } from '#/core/functions/Functions'
import { runUnlessUndone } from '#/core/functions/runUnlessUndone'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { updateCards as reloadCards } from '#/user/controllers/customerLoaders'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { deleteCreditCard, getCards } from '#/user/repository/cards'
import { isRemoved, sendAndVerify } from '#/user/repository/outcome'
import { noConnectionText } from './CardFormController'

const noticeSeconds = 3
/** Milliseconds in which the customer can undo a removal: a little longer than the notice shows its undo button. */
const undoTime = (noticeSeconds + 1) * 1000

/** The ids of cards whose removal can still be undone or is being sent. They stay hidden even if the page is opened again. */
const hiddenCards = new Set<number>()

/** Redraws `CardsPage`, which listens to `userController`. Works even if the customer has closed the page and reopened it. */
const redrawCardsPage = () => scope.userController.notifyListeners()

function hideCard(id: number) {
  hiddenCards.add(id)
  redrawCardsPage()
}

function stopHidingCard(id: number) {
  hiddenCards.delete(id)
  redrawCardsPage()
}

export class CardsController extends PreloadedList<CreditCartModel> {
  constructor(readonly customer: number) {
    super(reloadCards, scope.userController.user?.cards)
  }

  get #userIfStillSignedIn() {
    const { user } = scope.userController
    return user?.idClient === this.customer ? user : undefined
  }

  get cards() {
    return this.#userIfStillSignedIn?.cards.filter(({ idCard }) => !hiddenCards.has(idCard)) ?? []
  }

  /** Asks for confirmation, then hides the card. The request is sent only when the removal can't be undone any more. */
  deleteCard = async (card: CreditCartModel) => {
    let hasNetwork = false
    const isSure = await openDialog('AppAlertDialog', {
      title: 'Tem certeza que deseja remover o cartão?',
      text: `**** ${card.cardNumber.slice(-4)}`,
      confirmLabel: 'Remover',
      // the dialog closes after this check, even if there is no network
      onConfirm: async () => {
        hasNetwork = await testNetwork()
      },
    })
    if (!isSure) return
    if (!hasNetwork) return showError(noConnectionText)
    this.#removeUnlessUndone(card)
  }

  #removeUnlessUndone(card: CreditCartModel) {
    hideCard(card.idCard)
    const notice = prepareCustomerNotice()
    const removeCard = async () => {
      const { isDone, message } = await this.#removeCardAndReload(card)
      stopHidingCard(card.idCard)
      if (!isDone) notice.showError(message)
    }
    const cancelRemoval = runUnlessUndone(undoTime, removeCard)
    const undoRemoval = () => {
      const isCancelled = cancelRemoval() // false if the request has already been sent
      if (isCancelled) stopHidingCard(card.idCard)
    }
    // say so at once, although the request is sent only when the time to undo it is over
    showInfo('Cartão removido com sucesso', { seconds: noticeSeconds, action: { label: 'Desfazer', run: undoRemoval } })
  }

  async #removeCardAndReload({ idCard, cardNumber }: CreditCartModel) {
    const encryptedCustomer = encrypted(String(this.customer))
    const outcome = await sendAndVerify({
      queue: `cards ${this.customer}`,
      send: () => deleteCreditCard(encrypted(cardNumber), encryptedCustomer),
      // not `reloadCards`, which would remove all cards from the page if a gateway answers 404 for the service
      isApplied: async reply => isRemoved(await getCards(encryptedCustomer), card => card.idCard !== idCard, reply),
      failureText: 'Falha ao remover cartão',
    })
    if (outcome.isDone) this.#forgetRemovedCard(idCard)
    return outcome
  }

  #forgetRemovedCard(id: number) {
    const user = this.#userIfStillSignedIn
    // `reloadCards` would remove the card too, but it may fail
    if (user) user.cards = user.cards.filter(card => card.idCard !== id)
    void reloadCards()
  }
}
