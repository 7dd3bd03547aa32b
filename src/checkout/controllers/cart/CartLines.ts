import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { describeFailure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { toFailure } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { open } from '#/routes/dialogs'
import { isPartOf } from '#/user/repository/outcome'
import { incrementProduct, removeProduct } from '../operations/lines'
import { restoreChosenOrder } from '../operations/resume'
import { loadCart } from './loadCart'

type Item = ItensProductResumeOrderModel

/** What the customer wants of a product. Its quantity is that of the whole cart, and 0 removes it. */
type LineChange = Partial<Pick<Item, 'quantity' | 'warrantyId' | 'warrantyPeriod'>>

/**
 * The cart's lines as the customer wants them: a change shows at once, the server settles it. One that is refused
 * is put back, and of several quick ones the last counts.
 */
export class CartLines extends ChangeNotifier {
  #requestedChanges = new Map<number, LineChange>()
  #saving: Promise<boolean> | undefined
  /** The customer reads that a quantity is above the limit; whether they take the limit instead. */
  #limitDialog: Promise<boolean> | undefined

  get items() {
    return this.withRequestedChanges(scope.checkoutController.resumeOrderModel?.items ?? [])
  }

  /** Totals are out of date until every change is settled. */
  get isSaving() {
    return this.#requestedChanges.size > 0
  }

  withRequestedChanges(items: Item[]) {
    return items.map(item => withChange(item, this.#requestedChanges.get(item.productId))).filter(item => item.quantity > 0)
  }

  async incrementProduct(item: Item) {
    await this.#setRowQuantity(item, item.quantity + 1)
  }

  decrementProduct(item: Item) {
    this.#requestLineChange(item, { quantity: this.#countUnitsWith(item, item.quantity - 1) })
  }

  async setQuantity(item: Item, text: string) {
    await this.#setRowQuantity(item, Number(text) || 1)
  }

  removeProduct(item: Item) {
    const quantity = this.#countUnitsWith(item, 0)
    if (!quantity) InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    this.#requestLineChange(item, { quantity })
  }

  async #setRowQuantity(item: Item, inRow: number) {
    const quantity = this.#countUnitsWith(item, inRow)
    if (quantity > allowedQuantity(item)) await this.#offerLimit(item)
    else this.#requestLineChange(item, { quantity })
  }

  /** Returns how many units of the product the whole cart holds once its row has that quantity. */
  #countUnitsWith(item: Item, inRow: number) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    return rows.length > 1 ? countUnits(rows) - item.quantity + inRow : inRow
  }

  /** None is the maker's own warranty. */
  chooseWarranty(item: Item, warranty?: GuaranteesModel) {
    scope.checkoutController.warrantyOfferAnswered = true
    this.#requestLineChange(item, { warrantyId: warranty?.idGarantia ?? 0, warrantyPeriod: warranty?.periodo ?? 0 })
  }

  /** Waits until the customer has read of every limit and the server has answered every change; whether all is settled. */
  async waitUntilSaved() {
    if ((await this.#limitDialog) === false) return false
    return (await this.#saving) ?? true
  }

  #offerLimit(item: Item) {
    this.#limitDialog = this.#askForLimit(item).finally(() => {
      this.#limitDialog = undefined
    })
    return this.#limitDialog
  }

  async #askForLimit(item: Item) {
    const limit = allowedQuantity(item)
    const isTaken = !!(await open('QuantityLimitDialog')) && limit > 0
    if (isTaken) this.#requestLineChange(item, { quantity: limit })
    return isTaken
  }

  #requestLineChange(item: Item, wish: LineChange) {
    if (isApplied({ ...item, quantity: this.#countUnitsWith(item, item.quantity) }, wish)) return
    this.#requestedChanges.set(item.productId, { ...this.#requestedChanges.get(item.productId), ...wish })
    this.notifyListeners()
    if (this.#saving) return
    this.#saving = this.#saveRequestedChanges().finally(() => {
      this.#saving = undefined
    })
    const { checkoutController: checkout } = scope
    checkout.pendingLineChanges = Promise.allSettled([checkout.pendingLineChanges, this.#saving])
  }

  async #saveRequestedChanges() {
    let isTaken = true
    for (let next = firstEntry(this.#requestedChanges); next; next = firstEntry(this.#requestedChanges)) {
      const [productId, wish] = next
      const fault = await saveLineChange(productId, wish)
      // the customer has changed their mind meanwhile: that is sent next
      if (this.#requestedChanges.get(productId) !== wish) continue
      this.#requestedChanges.delete(productId)
      if (fault) {
        isTaken = false
        OurSnackbar.snackBarOf(true, fault)
      }
      this.notifyListeners()
    }
    // the page was left before the cart's last answer; a payment that is being recorded asks for its own totals
    const { checkoutController: checkout } = scope
    if (this.isDisposed && !checkout.loading) restoreChosenOrder(checkout)
    return isTaken
  }
}

export const allowedQuantity = (item: Item) => Math.trunc(item.stockAllowedSale)

/** The product's rows in the cart: one that comes in several deliveries has a row in each of them. */
const findRows = (productId: number) =>
  (scope.checkoutController.resumeOrderModel?.items ?? []).filter(item => item.productId === productId)

const countUnits = (rows: Item[]) => rows.reduce((sum, { quantity }) => sum + quantity, 0)

/** What the customer wants of the product, and what they have put into the cart since it was last loaded. */
function getWishedFields(item: Item, wish: LineChange = {}) {
  const { cartProducts, areLinesConfirmed } = scope.checkoutController
  const line = cartProducts.find(({ idProduct }) => idProduct === item.productId)
  const held = areLinesConfirmed &&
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
function withChange(item: Item, wish?: LineChange): Item {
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

const firstEntry = <K, V>(map: Map<K, V>): [K, V] | undefined => map.entries().next().value

const isApplied = (item: Item | undefined, wish: LineChange) =>
  Object.entries(wish).every(([key, value]) => (item?.[key as keyof LineChange] ?? 0) === value)

/** Gives what went wrong, for the customer to read. */
async function saveLineChange(productId: number, wish: LineChange) {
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
    const failure = await loadCart().then(() => undefined, toFailure)
    if (failure) return describeFailure(failure, fault)
    if (isApplied(held(), wish)) return
  }
  return checkout.refusalMessage || fault
}
