import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { describeFailure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { openDialog } from '#/routes/dialogs'
import { isPartOf } from '#/user/repository/outcome'
import { incrementProduct, removeProduct } from '../operations/lines'
import { restoreTotalsForDelivery } from '../operations/resume'
import { loadCart } from './loadCart'

/** A row of the cart's page. A product that comes in several deliveries has a row in each of them. */
type Item = ItensProductResumeOrderModel

/** What the customer has changed of a product. `quantity` counts its units in the whole cart, and 0 removes it. */
type LineChange = Partial<Pick<Item, 'quantity' | 'warrantyId' | 'warrantyPeriod'>>

/**
 * The rows of the cart as the customer has changed them. A change is visible at once and then sent to the service. If the service
 * refuses it, the old value comes back. Of several quick changes of a product, only the last one has to be saved.
 */
export class CartLines extends ChangeNotifier {
  /** The changes that aren't saved yet, by product. */
  #pendingChanges = new Map<number, LineChange>()
  /** Resolves once all changes are answered: to true if all of them are saved. */
  #saving: Promise<boolean> | undefined
  /** Exists while a dialog says that a quantity is above the limit. Resolves to true if the customer accepts the limit. */
  #limitDialog: Promise<boolean> | undefined

  get items() {
    return this.applyPendingChanges(scope.checkoutController.resumeOrderModel?.items ?? [])
  }

  /** True while changes are being saved. The cart's totals are outdated until then. */
  get isSaving() {
    return this.#pendingChanges.size > 0
  }

  applyPendingChanges(items: Item[]) {
    return items.map(item => toLatestRow(item, this.#pendingChanges.get(item.productId))).filter(item => item.quantity > 0)
  }

  async incrementProduct(item: Item) {
    await this.#changeQuantityWithinLimit(item, item.quantity + 1)
  }

  decrementProduct(item: Item) {
    this.#queueChange(item, { quantity: this.#getProductQuantity(item, item.quantity - 1) })
  }

  async setQuantity(item: Item, text: string) {
    await this.#changeQuantityWithinLimit(item, Number(text) || 1)
  }

  removeProduct(item: Item) {
    const quantity = this.#getProductQuantity(item, 0)
    if (!quantity) InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    this.#queueChange(item, { quantity })
  }

  /** Changes the quantity of one row, or offers the limit if the product would exceed it. */
  async #changeQuantityWithinLimit(item: Item, rowQuantity: number) {
    const quantity = this.#getProductQuantity(item, rowQuantity)
    if (quantity > getAllowedQuantity(item)) await this.#offerLimit(item)
    else this.#queueChange(item, { quantity })
  }

  /** Returns how many units of the product the whole cart has if this row has `rowQuantity` of them. */
  #getProductQuantity(item: Item, rowQuantity: number) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    return rows.length > 1 ? sumQuantities(rows) - item.quantity + rowQuantity : rowQuantity
  }

  /** Without `warranty`, the product has only its manufacturer's warranty. */
  chooseWarranty(item: Item, warranty?: GuaranteesModel) {
    scope.checkoutController.warrantyOfferAnswered = true
    this.#queueChange(item, { warrantyId: warranty?.idGarantia ?? 0, warrantyPeriod: warranty?.periodo ?? 0 })
  }

  /**
   * Waits until the customer has closed the dialog about a limit, and the service has answered all changes. Returns false if the
   * customer didn't accept the limit, or if a change isn't saved.
   */
  async waitUntilSaved() {
    if ((await this.#limitDialog) === false) return false
    return (await this.#saving) ?? true
  }

  #offerLimit(item: Item) {
    this.#limitDialog = this.#applyLimitIfAccepted(item).finally(() => {
      this.#limitDialog = undefined
    })
    return this.#limitDialog
  }

  async #applyLimitIfAccepted(item: Item) {
    const limit = getAllowedQuantity(item)
    const isAccepted = !!(await openDialog('QuantityLimitDialog')) && limit > 0
    if (isAccepted) this.#queueChange(item, { quantity: limit })
    return isAccepted
  }

  #queueChange(item: Item, change: LineChange) {
    const product = { ...item, quantity: this.#getProductQuantity(item, item.quantity) }
    if (isApplied(product, change)) return
    this.#pendingChanges.set(item.productId, { ...this.#pendingChanges.get(item.productId), ...change })
    this.notifyListeners()
    if (this.#saving) return
    this.#saving = this.#savePendingChanges().finally(() => {
      this.#saving = undefined
    })
    const { checkoutController: checkout } = scope
    checkout.pendingLineChanges = Promise.allSettled([checkout.pendingLineChanges, this.#saving])
  }

  async #savePendingChanges() {
    let areAllSaved = true
    for (let next = firstEntry(this.#pendingChanges); next; next = firstEntry(this.#pendingChanges)) {
      const [productId, change] = next
      const errorText = await saveChangeOrGetError(productId, change)
      // The customer has changed the product again meanwhile: that change is sent next.
      if (this.#pendingChanges.get(productId) !== change) continue
      this.#pendingChanges.delete(productId)
      if (errorText) {
        areAllSaved = false
        OurSnackbar.snackBarOf(true, errorText)
      }
      this.notifyListeners()
    }
    // If the page was closed before the last answer, that answer has replaced the totals of a later step: this restores them.
    // Not while a payment is being saved, because this would cancel its own request for the totals.
    const { checkoutController: checkout } = scope
    if (this.isDisposed && !checkout.loading) restoreTotalsForDelivery(checkout)
    return areAllSaved
  }
}

export const getAllowedQuantity = (item: Item) => Math.trunc(item.stockAllowedSale)

const getRows = (productId: number) =>
  (scope.checkoutController.resumeOrderModel?.items ?? []).filter(item => item.productId === productId)

const sumQuantities = (rows: Item[]) => rows.reduce((sum, { quantity }) => sum + quantity, 0)

/** Returns the product as a single row with all its units. Undefined if it isn't in the cart. */
function mergeRowsOfProduct(productId: number) {
  const rows = getRows(productId)
  return rows[0] && { ...rows[0], quantity: sumQuantities(rows) }
}

/** Returns the row as the customer has changed it. Without a change it is the same object, so that it isn't drawn again. */
function toLatestRow(item: Item, change?: LineChange): Item {
  const latest = getLatestFields(item, change)
  const { quantity } = latest
  const fields = quantity === undefined ? latest : { ...latest, quantity: getRowQuantity(item, quantity) }
  return isPartOf(fields, item) ? item : { ...item, ...fields }
}

/** Returns the fields that may be newer than the row: what was added to the cart since the last load, and the change. */
function getLatestFields(item: Item, change: LineChange = {}): Partial<Item> {
  const { cartProducts, areLinesConfirmed } = scope.checkoutController
  const line = cartProducts.find(({ idProduct }) => idProduct === item.productId)
  if (!line || !areLinesConfirmed) return change
  const { quantity, idWarranty, ppl } = line
  return { quantity, warrantyId: idWarranty, warrantyPeriod: getWarrantyPeriod(item, idWarranty), hashPpl: ppl, ...change }
}

function getWarrantyPeriod({ warrantyId, warrantyPeriod, guarantees }: Item, chosenId: number) {
  if (chosenId === warrantyId) return warrantyPeriod
  return guarantees.find(({ idGarantia }) => idGarantia === chosenId)?.periodo ?? 0
}

/**
 * Returns how many of the product's units this row shows. Only the service can distribute them over the deliveries, so until its
 * next answer the rows keep their quantities and the last one takes the difference.
 */
function getRowQuantity(item: Item, productQuantity: number) {
  const rows = getRows(item.productId)
  const rowsBefore = rows.slice(0, rows.indexOf(item))
  const left = Math.max(0, productQuantity - sumQuantities(rowsBefore))
  return item === rows.at(-1) ? left : Math.min(left, item.quantity)
}

const firstEntry = <K, V>(map: Map<K, V>): [K, V] | undefined => map.entries().next().value

const isApplied = (product: Item | undefined, change: LineChange) =>
  Object.entries(change).every(([key, value]) => (product?.[key as keyof LineChange] ?? 0) === value)

/** Returns an error text for the customer, or undefined if the change is saved. */
async function saveChangeOrGetError(productId: number, change: LineChange) {
  const { checkoutController: checkout } = scope
  const product = mergeRowsOfProduct(productId)
  if (!product) return
  const defaultText = 'Não foi possível atualizar o carrinho'
  try {
    const changed = { ...product, ...getLatestFields(product, change) }
    const isSaved = await (changed.quantity ? incrementProduct(checkout, changed) : removeProduct(checkout, product))
    if (isSaved) return
  } catch {
    // The change may be saved although its answer got lost. Load the cart to find out.
    const failure = await loadCart().then(() => undefined, diagnoseError)
    if (failure) return describeFailure(failure, defaultText)
    if (isApplied(mergeRowsOfProduct(productId), change)) return
  }
  return checkout.refusalMessage || defaultText
}
