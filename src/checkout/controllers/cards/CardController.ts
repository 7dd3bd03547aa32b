import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { closePage, push, stack } from '#/routes/stack'
import { CardFormController, getBrandFailureText } from '#/user/controllers/cards/CardFormController'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { updateCards } from '#/user/controllers/customerLoaders'
import { deleteCreditCard, encryptCard, getCards, saveCard } from '#/user/repository/cards'

const brandRefusedText = 'Bandeira não autorizada pela Torvale.'

/** The page where the customer enters a new card, to pay with it now or to add it to their saved cards. */
export class CardController extends ChangeNotifier {
  readonly cardForm = new CardFormController()
  loadingNewCard = false
  #cardSaver?: ReturnType<typeof createCardSaver>

  constructor(readonly page: string) {
    super()
  }

  /** Opens the page where the customer chooses the instalments for the typed card. */
  continueFirstCard = () =>
    this.runWithFlag('loadingNewCard', async () => {
      const card = await this.#getCardOrShowBrandError()
      const isPageOnTop = stack.top?.id === this.page
      if (!card || !isPageOnTop) return
      // This page stays open below the new one. If the card is refused later, the customer finds here what they have typed.
      void push('SelectInstallmentsPage', { card })
    })

  /** Opens the page for a payment with two cards. What the customer has typed so far becomes the first card. */
  goToTwoCardScreen = () => void push('NewTwoCardPage', { card: this.cardForm.toCard(), firstCardIsSaved: false })

  saveNewCard = () =>
    this.runWithFlag('loadingNewCard', async () => {
      const { user } = scope.userController
      const card = await this.#getCardOrShowBrandError()
      if (!card || !user) return
      const { isDone: isSaved, message } = await this.#saveCardOnce(card, user)
      if (!isSaved) return this.#showRefusal(message || 'Faha ao adicionar cartão')
      await updateCards()
      closePage(this.page, isSaved)
    })

  #saveCardOnce(card: CreditCartModel, user: UserModel) {
    // Use the same function for all tries. It remembers the earlier ones, so that the card isn't saved twice.
    this.#cardSaver ??= createCardSaver(user)
    return this.#cardSaver(card)
  }

  /** If the shop doesn't accept the card's brand, or the brand can't be looked up, shows why and returns undefined. */
  async #getCardOrShowBrandError() {
    const brand = await this.cardForm.findBrand()
    const hasLookupFailed = !brand
    if (hasLookupFailed) return showError(await getBrandFailureText())
    if (!brand.isAccepted) return this.#showRefusal(brandRefusedText)
    return this.cardForm.toCard(brand)
  }

  #showRefusal(message: string) {
    this.cardForm.showRefusalAtField(message)
    showError(message)
  }
}

const createCardSaver = ({ idClient, cards }: UserModel) =>
  // Returns a function that saves a card only once. A failed try may have saved the card although the answer got lost. The next
  // try then finds the saved card, and replaces it if the customer has corrected the form since.
  createEntryOnce({
    queue: `cards ${idClient}`,
    isSecret: true, // makes the app forget the card's data when the form closes
    create: (card: CreditCartModel) => addCard(card, idClient),
    getKnownEntries: () => cards, // those before the first try
    // The current ones. Not `updateCards`, which would empty the customer's list if a gateway answers 404 for the service.
    fetchEntries: async () => (await getCards(encrypted(String(idClient)))).value,
    getCode: ({ idCard }) => idCard,
    isSame: isSameCard,
    change: (savedCard, correctedCard) => replaceCard(savedCard, correctedCard, idClient),
  })

const addCard = (card: CreditCartModel, customer: number) => saveCard(encryptCard(card, customer))

async function replaceCard(oldCard: CreditCartModel, newCard: CreditCartModel, customer: number) {
  // The service can't change a card, so remove the old one and save the new one.
  const removal = await deleteCreditCard(encrypted(oldCard.cardNumber), encrypted(String(customer)))
  if (!removal?.isAccepted) return removal
  return addCard(newCard, customer)
}

const savedFields = ['cardNumber', 'monthCard', 'yearCard', 'nameCard', 'cardDocument', 'phoneCard'] as const

const isSameCard = (saved: CreditCartModel, sent: CreditCartModel) => savedFields.every(field => saved[field] === sent[field])
