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

/** What the customer wants of a product. Its quantity is that of the whole cart, and 0 removes it. */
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
    await this.#setRowQuantity(item, item.quantity + 1)
  }

  decrementProduct(item: Item) {
    this.#wish(item, { quantity: this.#countUnitsWith(item, item.quantity - 1) })
  }

  async typeQuantity(item: Item, text: string) {
    await this.#setRowQuantity(item, Number(text) || 1)
  }

  removeProduct(item: Item) {
    const quantity = this.#countUnitsWith(item, 0)
    if (!quantity) InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    this.#wish(item, { quantity })
  }

  async #setRowQuantity(item: Item, inRow: number) {
    const quantity = this.#countUnitsWith(item, inRow)
    if (quantity > allowedQuantity(item)) await this.#offerLimit(item)
    else this.#wish(item, { quantity })
  }

  /** Returns how many units of the product the whole cart holds once its row has that quantity. */
  #countUnitsWith(item: Item, inRow: number) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    return rows.length > 1 ? countUnits(rows) - item.quantity + inRow : inRow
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
    if (isFulfilled({ ...item, quantity: this.#countUnitsWith(item, item.quantity) }, wish)) return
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

/** The product's rows in the cart: one that comes in several deliveries has a row in each of them. */
const findRows = (productId: number) =>
  (scope.checkoutController.resumeOrderModel?.items ?? []).filter(item => item.productId === productId)

const countUnits = (rows: Item[]) => rows.reduce((sum, { quantity }) => sum + quantity, 0)

/** What the customer wants of the product, and what they have put into the cart since it was last loaded. */
function getWishedFields(item: Item, wish: Wish = {}) {
  const { cartProducts, areLinesKnown } = scope.checkoutController
  const line = cartProducts.find(({ idProduct }) => idProduct === item.productId)
  const held = areLinesKnown &&
    line && {
      quantity: line.quantity,
      warrantyId: line.idWarranty,
      warrantyPeriod:
        line.idWarranty === item.warrantyId
          ? item.warrantyPeriod
          : (item.guarantees.find(({ idGarantia }) => idGarantia === line.idWarranty)?.periodo ?? 0),
      hashPpl: line.ppl,
    }
  return { ...held, ...wish }
}

/** Returns the row as the customer wants it. If nothing has changed, that is the same object, so that it isn't drawn again. */
function latest(item: Item, wish?: Wish): Item {
  const wanted = getWishedFields(item, wish)
  const row = wanted.quantity === undefined ? wanted : { ...wanted, quantity: getRowQuantity(item, wanted.quantity) }
  return isPartOf(row, item) ? item : { ...item, ...row }
}

/** Returns how many of the product's units its row shows. Until the service has spread them again, only the last row changes. */
function getRowQuantity(item: Item, units: number) {
  const rows = findRows(item.productId)
  const left = Math.max(0, units - countUnits(rows.slice(0, rows.indexOf(item))))
  return item === rows.at(-1) ? left : Math.min(left, item.quantity)
}

const first = <K, V>(map: Map<K, V>): [K, V] | undefined => map.entries().next().value

const isFulfilled = (item: Item | undefined, wish: Wish) =>
  Object.entries(wish).every(([key, value]) => (item?.[key as keyof Wish] ?? 0) === value)

/** Gives what went wrong, for the customer to read. */
async function send(productId: number, wish: Wish) {
  const { checkoutController: checkout } = scope
  const held = () => {
    const rows = findRows(productId)
    return rows[0] && { ...rows[0], quantity: countUnits(rows) }
  }
  const item = held()
  if (!item) return
  const fault = 'Não foi possível atualizar o carrinho'
  try {
    const wanted = { ...item, ...getWishedFields(item, wish) }
    if (await (wanted.quantity ? incrementProduct(checkout, wanted) : removeProduct(checkout, item))) return
  } catch {
    // only the reply may be lost: the cart itself tells
    const failure = await loadCart().then(() => undefined, failureOf)
    if (failure) return faultOf(failure, fault)
    if (isFulfilled(held(), wish)) return
  }
  return checkout.refusal || fault
}
