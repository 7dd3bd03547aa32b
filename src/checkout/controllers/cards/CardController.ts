import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { closePage, push, stack } from '#/routes/stack'
import { CardFormController, getBrandFailureText } from '#/user/controllers/cards/CardFormController'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { updateCards } from '#/user/controllers/customerLoaders'
import { deleteCreditCard, encryptCard, saveCard } from '#/user/repository/cards'

const unknownBrand = 'Bandeira não autorizada pela Torvale.'

/** A new card: for the payment under way, or for the customer's saved ones. */
export class CardController extends ChangeNotifier {
  readonly firstCard = new CardFormController()
  loadingNewCard = false
  #saveCard?: ReturnType<typeof newCard>

  constructor(readonly page: string | undefined) {
    super()
  }

  /** Pays with it: the next step asks in how many instalments. */
  continueFirstCard = () =>
    this.runWithFlag('loadingNewCard', async () => {
      const card = await this.#readCard()
      if (!card || stack.top?.id !== this.page) return
      // this page stays below: a customer whose card is refused finds there what they typed
      void push('SelectInstallmentsPage', { card })
    })

  /** To the page where a second card joins this one, as far as it is typed. */
  goToTwoCardScreen = () => void push('NewTwoCardPage', { card: this.firstCard.toCard(), firstCardIsSaved: false })

  /** Keeps it among the customer's saved cards. */
  saveNewCard = () =>
    this.runWithFlag('loadingNewCard', async () => {
      const { user } = scope.userController
      const card = await this.#readCard()
      if (!card || !user) return
      this.#saveCard ??= newCard(user)
      const { isDone, message } = await this.#saveCard(card)
      if (!isDone) return this.#showRefusal(message || 'Faha ao adicionar cartão')
      await updateCards()
      if (this.page) closePage(this.page, true)
    })

  /** The card with its brand; none when the store doesn't take it or nobody can tell. */
  async #readCard() {
    const brand = await this.firstCard.findBrand()
    if (brand?.code) return this.firstCard.toCard(brand)
    if (brand) this.#showRefusal(unknownBrand)
    else OurSnackbar.snackBarOf(true, await getBrandFailureText())
  }

  #showRefusal(message: string) {
    this.firstCard.setRefusal(message)
    OurSnackbar.snackBarOf(true, message)
  }
}

const newCard = ({ idClient, cards }: UserModel) => {
  const save = (card: CreditCartModel) => saveCard(encryptCard(card, idClient))
  return createEntryOnce({
    queue: `cards ${idClient}`,
    isSecret: true,
    getKnownEntries: () => cards,
    getCode: ({ idCard }) => idCard,
    fetchEntries: async () => (await updateCards()).value,
    isSame: isSameCard,
    create: save,
    // the service can't change a card
    change: async ({ cardNumber }, card) => {
      const outcome = await deleteCreditCard(encrypted(cardNumber), encrypted(String(idClient)))
      return outcome?.response ? save(card) : outcome
    },
  })
}

/** Whether the service keeps all of the card that it was sent. */
const isSameCard = (kept: CreditCartModel, sent: CreditCartModel) =>
  (['cardNumber', 'monthCard', 'yearCard', 'nameCard', 'cardDocument', 'phoneCard'] as const).every(
    key => kept[key] === sent[key],
  )
