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

const brandRefusedText = 'Bandeira não autorizada pela Torvale.'

/** The form for a new card, which the customer uses for the current payment or adds to their saved cards. */
export class CardController extends ChangeNotifier {
  readonly firstCard = new CardFormController()
  loadingNewCard = false
  #saveCardOnce?: ReturnType<typeof createCardSaver>

  constructor(readonly page: string | undefined) {
    super()
  }

  /** Opens the page where the customer chooses the instalments for this card. */
  continueFirstCard = () =>
    this.runWithFlag('loadingNewCard', async () => {
      const card = await this.#getCardOrShowRefusal()
      if (!card || stack.top?.id !== this.page) return
      // This page stays open below, so that the customer finds there what they typed if the card is refused.
      void push('SelectInstallmentsPage', { card })
    })

  /** Opens the page for a payment with two cards. What is typed so far goes along as the first card. */
  goToTwoCardScreen = () => void push('NewTwoCardPage', { card: this.firstCard.toCard(), firstCardIsSaved: false })

  saveNewCard = () =>
    this.runWithFlag('loadingNewCard', async () => {
      const { user } = scope.userController
      const card = await this.#getCardOrShowRefusal()
      if (!card || !user) return
      this.#saveCardOnce ??= createCardSaver(user)
      const { isDone, message } = await this.#saveCardOnce(card)
      if (!isDone) return this.#showRefusal(message || 'Faha ao adicionar cartão')
      await updateCards()
      if (this.page) closePage(this.page, true)
    })

  /** Returns undefined and shows why if the shop doesn't accept the card's brand, or if the brand can't be found out. */
  async #getCardOrShowRefusal() {
    const brand = await this.firstCard.findBrand()
    if (brand?.code) return this.firstCard.toCard(brand)
    if (brand) this.#showRefusal(brandRefusedText)
    else OurSnackbar.snackBarOf(true, await getBrandFailureText())
  }

  #showRefusal(message: string) {
    this.firstCard.setRefusal(message)
    OurSnackbar.snackBarOf(true, message)
  }
}

/** Returns a function that saves a card. If an earlier try was saved although its answer got lost, it replaces that card. */
const createCardSaver = ({ idClient, cards }: UserModel) => {
  const save = (card: CreditCartModel) => saveCard(encryptCard(card, idClient))
  return createEntryOnce({
    queue: `cards ${idClient}`,
    isSecret: true,
    getKnownEntries: () => cards,
    getCode: ({ idCard }) => idCard,
    fetchEntries: async () => (await updateCards()).value,
    isSame: isSameCard,
    create: save,
    // The service can't change a card, so this removes the old one and saves the new one.
    change: async ({ cardNumber }, card) => {
      const outcome = await deleteCreditCard(encrypted(cardNumber), encrypted(String(idClient)))
      return outcome?.response ? save(card) : outcome
    },
  })
}

const isSameCard = (saved: CreditCartModel, sent: CreditCartModel) =>
  (['cardNumber', 'monthCard', 'yearCard', 'nameCard', 'cardDocument', 'phoneCard'] as const).every(
    key => saved[key] === sent[key],
  )
