import { scope } from '#/appConfig/scope'
import { encrypted, testNetwork } from '#/core/functions/Functions'
import { runUnlessUndone } from '#/core/functions/runUnlessUndone'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { updateCards as reloadCards } from '#/user/controllers/customerLoaders'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { deleteCreditCard } from '#/user/repository/cards'
import { sendAndVerify } from '#/user/repository/outcome'
import { noConnectionText } from './CardFormController'

/** Milliseconds in which the customer can undo a removal: a little longer than the notice shows its undo button. */
const undoTime = 4000

/** The ids of cards whose removal can still be undone or is being sent. They stay hidden even if the page is opened again. */
const hiddenCards = new Set<number>()

/** `CardsPage` also listens to `userController`. So this redraws it even if it was opened again, with a new `CardsController`. */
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
      // the dialog closes only after this check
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
    const undo = runUnlessUndone(undoTime, async () => {
      const { isDone, message } = await this.#removeCardAndReload(card)
      stopHidingCard(card.idCard)
      if (!isDone) notice.showError(message)
    })
    const undoAndShowCard = () => {
      const isInTime = undo()
      if (isInTime) stopHidingCard(card.idCard)
    }
    // say so at once, although the request is sent only when the time to undo it is over
    showInfo('Cartão removido com sucesso', { seconds: 3, action: { label: 'Desfazer', run: undoAndShowCard } })
  }

  async #removeCardAndReload({ idCard, cardNumber }: CreditCartModel) {
    const isOtherCard = (card: CreditCartModel) => card.idCard !== idCard
    const outcome = await sendAndVerify({
      queue: `cards ${this.customer}`,
      send: () => deleteCreditCard(encrypted(cardNumber), encrypted(String(this.customer))),
      isApplied: async () => {
        const { value: cards } = await reloadCards()
        // the removal has worked if only other cards are left
        return cards?.every(isOtherCard)
      },
      failureText: 'Falha ao remover cartão',
    })
    if (outcome.isDone) {
      // remove the card from the page even if the cards can't be loaded again
      const user = this.#userIfStillSignedIn
      if (user) user.cards = user.cards.filter(isOtherCard)
      // load the cards here, because `isApplied` doesn't run if the service has confirmed the removal
      void reloadCards()
    }
    return outcome
  }
}
