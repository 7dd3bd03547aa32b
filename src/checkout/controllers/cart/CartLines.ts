import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { faultOf } from '#/core/models/Found'
import type { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { failureOf } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { open } from '#/routes/dialogs'
import { isPartOf } from '#/user/repository/outcome'
import { incrementProduct, removeProduct } from '../operations/lines'
import { leaveToLaterSteps } from '../operations/resume'
import { loadCart } from './loadCart'

type Item = ItensProductResumeOrderModel

/** What the customer wants of a product; a quantity of 0 takes it out. */
type Wish = Partial<Pick<Item, 'quantity' | 'warrantyId' | 'warrantyPeriod'>>

/**
 * The cart's lines as the customer wants them: a change shows at once, the server settles it. One that is refused
 * is put back, and of several quick ones the last counts.
 */
export class CartLines extends ChangeNotifier {
  #wishes = new Map<number, Wish>()
  #settling: Promise<boolean> | undefined
  /** The customer reads that a quantity is above the limit; whether they take the limit instead. */
  #limiting: Promise<boolean> | undefined

  get items() {
    return this.wanted(scope.checkoutController.resumeOrderModel?.items ?? [])
  }

  /** Totals are out of date until every change is settled. */
  get isSaving() {
    return this.#wishes.size > 0
  }

  wanted(items: Item[]) {
    return items.map(item => latest(item, this.#wishes.get(item.productId))).filter(item => item.quantity > 0)
  }

  async incrementProduct(item: Item) {
    if (item.quantity < allowedQuantity(item)) this.#wish(item, { quantity: item.quantity + 1 })
    else await this.#offerLimit(item)
  }

  decrementProduct(item: Item) {
    this.#wish(item, { quantity: item.quantity - 1 })
  }

  async typeQuantity(item: Item, text: string) {
    const quantity = Number(text) || 1
    if (quantity > allowedQuantity(item)) await this.#offerLimit(item)
    else this.#wish(item, { quantity })
  }

  removeProduct(item: Item) {
    InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    this.#wish(item, { quantity: 0 })
  }

  /** None is the maker's own warranty. */
  chooseWarranty(item: Item, warranty?: GuaranteesModel) {
    scope.checkoutController.warrantyOfferAnswered = true
    this.#wish(item, { warrantyId: warranty?.idGarantia ?? 0, warrantyPeriod: warranty?.periodo ?? 0 })
  }

  /** Waits until the customer has read of every limit and the server has answered every change; whether all is settled. */
  async settled() {
    if ((await this.#limiting) === false) return false
    return (await this.#settling) ?? true
  }

  #offerLimit(item: Item) {
    this.#limiting = this.#askForLimit(item).finally(() => {
      this.#limiting = undefined
    })
    return this.#limiting
  }

  async #askForLimit(item: Item) {
    const limit = allowedQuantity(item)
    const isTaken = !!(await open('QuantityLimitDialog')) && limit > 0
    if (isTaken) this.#wish(item, { quantity: limit })
    return isTaken
  }

  #wish(item: Item, wish: Wish) {
    if (isFulfilled(item, wish)) return
    this.#wishes.set(item.productId, { ...this.#wishes.get(item.productId), ...wish })
    this.notifyListeners()
    if (this.#settling) return
    this.#settling = this.#settle().finally(() => {
      this.#settling = undefined
    })
    const { checkoutController: checkout } = scope
    checkout.settling = Promise.allSettled([checkout.settling, this.#settling])
  }

  async #settle() {
    let isTaken = true
    for (let next = first(this.#wishes); next; next = first(this.#wishes)) {
      const [productId, wish] = next
      const fault = await send(productId, wish)
      // the customer has changed their mind meanwhile: that is sent next
      if (this.#wishes.get(productId) !== wish) continue
      this.#wishes.delete(productId)
      if (fault) {
        isTaken = false
        OurSnackbar.snackBarOf(true, fault)
      }
      this.notifyListeners()
    }
    // the page was left before the cart's last answer; a payment that is being recorded asks for its own totals
    const { checkoutController: checkout } = scope
    if (this.isDisposed && !checkout.loading) leaveToLaterSteps(checkout)
    return isTaken
  }
}

export const allowedQuantity = (item: Item) => Math.trunc(item.stockAllowedSale)

/**
 * The item as the customer wants it, and as they have put it into the cart since the last look at that. One that nothing
 * has changed is given back as it is, and not drawn anew.
 */
function latest(item: Item, wish: Wish = {}): Item {
  const { cartProducts, areLinesKnown } = scope.checkoutController
  const [line, another] = cartProducts.filter(({ idProduct }) => idProduct === item.productId)
  // of a product that comes in two deliveries each row has its own quantity
  const held = areLinesKnown &&
    line &&
    !another && {
      quantity: line.quantity,
      warrantyId: line.idWarranty,
      warrantyPeriod:
        line.idWarranty === item.warrantyId
          ? item.warrantyPeriod
          : (item.guarantees.find(({ idGarantia }) => idGarantia === line.idWarranty)?.periodo ?? 0),
      hashPpl: line.ppl,
    }
  const wanted = { ...held, ...wish }
  return isPartOf(wanted, item) ? item : { ...item, ...wanted }
}

const first = <K, V>(map: Map<K, V>): [K, V] | undefined => map.entries().next().value

const isFulfilled = (item: Item | undefined, wish: Wish) =>
  Object.entries(wish).every(([key, value]) => (item?.[key as keyof Wish] ?? 0) === value)

/** Gives what went wrong, for the customer to read. */
async function send(productId: number, wish: Wish) {
  const { checkoutController: checkout } = scope
  const held = () => checkout.resumeOrderModel?.items.find(item => item.productId === productId)
  const item = held()
  if (!item) return
  const fault = 'Não foi possível atualizar o carrinho'
  try {
    const wanted = latest(item, wish)
    if (await (wanted.quantity ? incrementProduct(checkout, wanted) : removeProduct(checkout, item))) return
  } catch {
    // only the reply may be lost: the cart itself tells
    const failure = await loadCart().then(() => undefined, failureOf)
    if (failure) return faultOf(failure, fault)
    if (isFulfilled(held(), wish)) return
  }
  return checkout.refusal || fault
}
