import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { closePage, push, stack } from '#/routes/stack'
import { brandFault, TypedCard } from '#/user/controllers/cards/TypedCard'
import { newEntry } from '#/user/controllers/newEntry'
import { updateCards } from '#/user/controllers/ownData'
import { deleteCreditCard, encipheredCard, saveCard } from '#/user/repository/cards'

const unknownBrand = 'Bandeira não autorizada pela Torvale.'

/** A new card: for the payment under way, or for the customer's saved ones. */
export class CardController extends ChangeNotifier {
  readonly firstCard = new TypedCard()
  loadingNewCard = false
  #save?: ReturnType<typeof newCard>

  constructor(readonly page: string | undefined) {
    super()
  }

  /** Pays with it: the next step asks in how many instalments. */
  continueFirstCard = () =>
    this.during('loadingNewCard', async () => {
      const card = await this.#readCard()
      if (!card || stack.top?.id !== this.page) return
      // this page stays below: a customer whose card is refused finds there what they typed
      void push('SelectInstallmentsPage', { card })
    })

  /** To the page where a second card joins this one, as far as it is typed. */
  goToTwoCardScreen = () => void push('NewTwoCardPage', { card: this.firstCard.toCard(), firstCardIsSaved: false })

  /** Keeps it among the customer's saved cards. */
  saveNewCard = () =>
    this.during('loadingNewCard', async () => {
      const { user } = scope.userController
      const card = await this.#readCard()
      if (!card || !user) return
      this.#save ??= newCard(user)
      const { isDone, message } = await this.#save(card)
      if (!isDone) return this.#refuse(message || 'Faha ao adicionar cartão')
      await updateCards()
      if (this.page) closePage(this.page, true)
    })

  /** The card with its brand; none when the store doesn't take it or nobody can tell. */
  async #readCard() {
    const brand = await this.firstCard.findBrand()
    if (brand?.code) return this.firstCard.toCard(brand)
    if (brand) this.#refuse(unknownBrand)
    else OurSnackbar.snackBarOf(true, await brandFault())
  }

  #refuse(message: string) {
    this.firstCard.refuse(message)
    OurSnackbar.snackBarOf(true, message)
  }
}

const newCard = ({ idClient, cards }: UserModel) => {
  const save = (card: CreditCartModel) => saveCard(encipheredCard(card, idClient))
  return newEntry({
    of: `cards ${idClient}`,
    isSecret: true,
    before: () => cards,
    codeOf: ({ idCard }) => idCard,
    read: async () => (await updateCards()).value,
    isSame,
    create: save,
    // the service can't change a card
    change: async ({ cardNumber }, card) => {
      const outcome = await deleteCreditCard(encrypted(cardNumber), encrypted(String(idClient)))
      return outcome?.response ? save(card) : outcome
    },
  })
}

/** Whether the service keeps all of the card that it was sent. */
const isSame = (kept: CreditCartModel, sent: CreditCartModel) =>
  (['cardNumber', 'monthCard', 'yearCard', 'nameCard', 'cardDocument', 'phoneCard'] as const).every(
    key => kept[key] === sent[key],
  )
