import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { closePage, push, stack } from '#/routes/stack'
import { changeCards } from '#/user/controllers/address/listChanges'
import { noConnection, TypedCard } from '#/user/controllers/cards/TypedCard'
import { encipheredCard, saveCard } from '#/user/repository/cards'

const unknownBrand = 'Bandeira não autorizada pela Torvale.'

/** A new card: for the payment under way, or for the customer's saved ones. */
export class CardController extends ChangeNotifier {
  readonly firstCard = new TypedCard()
  loadingNewCard = false

  constructor(readonly page: string | undefined) {
    super()
  }

  /** Pays with it: the next step asks in how many instalments. */
  continueFirstCard = () =>
    this.during('loadingNewCard', async () => {
      const card = await this.#readCard()
      if (!card || stack.top?.id !== this.page) return
      const { checkoutController: checkout } = scope
      checkout.paymentCards = [card]
      checkout.paymentDefined = false
      checkout.paymentType = 'C'
      // this page stays below: whose card is refused finds what they typed
      void push('SelectInstallmentsPage')
    })

  /** To the page where a second card joins this one, as far as it is typed. */
  goToTwoCardScreen = () => {
    scope.checkoutController.paymentCards = [this.firstCard.toCard()]
    void push('NewTwoCardPage', { firstCardIsSaved: false })
  }

  /** Keeps it among the customer's saved cards. */
  saveNewCard = () =>
    this.during('loadingNewCard', async () => {
      const { user } = scope.userController
      const card = await this.#readCard()
      if (!card || !user) return
      const outcome = await changeCards({
        ask: () => saveCard(encipheredCard(card, user.idClient)),
        isMade: () => !!scope.userController.user?.cards.some(({ cardNumber }) => cardNumber === card.cardNumber),
      })
      if (outcome?.response) {
        if (this.page) closePage(this.page, true)
        return
      }
      this.#refuse(outcome?.message || 'Faha ao adicionar cartão')
    })

  /** The card with its brand; none when the store doesn't take it or nobody can tell. */
  async #readCard() {
    const brand = await this.firstCard.findBrand()
    if (brand) return this.firstCard.toCard(brand)
    if (brand === '') this.#refuse(unknownBrand)
    else OurSnackbar.snackBarOf(true, noConnection)
  }

  #refuse(message: string) {
    this.firstCard.refuse(message)
    OurSnackbar.snackBarOf(true, message)
  }
}
