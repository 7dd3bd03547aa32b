import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { describeFailure } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { openDialog } from '#/routes/dialogs'
import { isPartOf } from '#/user/repository/outcome'
import type { CheckoutController } from '../CheckoutController'
import { incrementProduct, removeProduct } from '../operations/lines'
import { restoreTotalsOfPaymentStep } from '../operations/resume'
import { loadCart } from './loadCart'

/** A row of the cart's page. A product that comes in several deliveries has a row in each of them. */
type Item = ItensProductResumeOrderModel

/** What the customer has changed of a product. `quantity` counts its units in the whole cart, and 0 removes it. */
type LineChange = Partial<Pick<Item, 'quantity' | 'warrantyId' | 'warrantyPeriod'>>

const noExtendedWarranty = { idGarantia: 0, periodo: 0 }

/**
 * The rows of the cart. A change is visible at once and saved afterwards. If the service refuses it, the old value comes back.
 */
export class CartLines extends ChangeNotifier {
  #pendingChanges = new Map<number, LineChange>() // by the product's id
  /** Resolves once all changes are answered: to true if all of them are saved. */
  #saving: Promise<boolean> | undefined
  /** Exists while a dialog says that a quantity is above the limit. Resolves to true if the customer accepts the limit. */
  #limitDialog: Promise<boolean> | undefined

  get items() {
    return this.applyPendingChanges(scope.checkoutController.resumeOrderModel?.items ?? [])
  }

  /** True while changes are being saved. Meanwhile, the cart's totals are outdated. */
  get isSaving() {
    return this.#pendingChanges.size > 0
  }

  applyPendingChanges(items: Item[]) {
    return items.map(item => applyChangeToRow(item, this.#pendingChanges.get(item.productId))).filter(item => item.quantity > 0)
  }

  async incrementProduct(item: Item) {
    await this.#changeQuantityWithinLimit(item, item.quantity + 1)
  }

  decrementProduct(item: Item) {
    this.#queueChange(item, { quantity: this.#calculateProductQuantity(item, { rowQuantity: item.quantity - 1 }) })
  }

  async setQuantity(item: Item, text: string) {
    await this.#changeQuantityWithinLimit(item, Number(text) || 1)
  }

  /** Removes this row. If the product has rows in other deliveries too, those rows stay. */
  removeProduct(item: Item) {
    const quantityOfOtherRows = this.#calculateProductQuantity(item, { rowQuantity: 0 })
    if (!quantityOfOtherRows) InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    // The service only knows the product's total quantity. If there are no other rows, that is now 0, which removes the product.
    this.#queueChange(item, { quantity: quantityOfOtherRows })
  }

  /** Changes the quantity of one row. If the product would then exceed its limit, offers the largest allowed quantity. */
  async #changeQuantityWithinLimit(item: Item, rowQuantity: number) {
    const productQuantity = this.#calculateProductQuantity(item, { rowQuantity })
    if (productQuantity <= getAllowedQuantity(item)) return this.#queueChange(item, { quantity: productQuantity })
    // Keep the promise, because `waitUntilSaved` must also wait for the customer's answer.
    this.#limitDialog = this.#offerAllowedQuantity(item).finally(() => {
      this.#limitDialog = undefined
    })
    await this.#limitDialog
  }

  /** Returns how many units of the product the whole cart has if this row has `rowQuantity`. */
  #calculateProductQuantity(item: Item, { rowQuantity }: { rowQuantity: number }) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    const isOnlyRow = rows.length <= 1
    // `item` may come from an earlier load than `rows`, with another quantity. The subtraction below would then be wrong.
    if (isOnlyRow) return rowQuantity
    const quantityOfOtherRows = sumQuantities(rows) - item.quantity
    return quantityOfOtherRows + rowQuantity
  }

  chooseWarranty(item: Item, warranty?: GuaranteesModel) {
    const { idGarantia, periodo } = warranty ?? noExtendedWarranty
    scope.checkoutController.warrantyOfferAnswered = true
    this.#queueChange(item, { warrantyId: idGarantia, warrantyPeriod: periodo })
  }

  /** Returns false if the customer doesn't accept the maximum quantity of a product, or if a change isn't saved. */
  async waitUntilSaved() {
    // `#limitDialog` and `#saving` are undefined if there is nothing to wait for.
    const hasDeclinedLimit = (await this.#limitDialog) === false
    if (hasDeclinedLimit) return false
    const hasSavingFailed = (await this.#saving) === false
    return !hasSavingFailed
  }

  /** Opens the dialog about the limit. Returns true if the customer accepts the largest allowed quantity. */
  async #offerAllowedQuantity(item: Item) {
    const limit = getAllowedQuantity(item)
    const isConfirmed = await openDialog('QuantityLimitDialog')
    // The dialog only says that the quantity is too high. With a limit of 0, "Ok" must not remove the product.
    if (!isConfirmed || limit <= 0) return false
    this.#queueChange(item, { quantity: limit })
    return true
  }

  #queueChange(item: Item, change: LineChange) {
    // `item.quantity` counts one row, but `change.quantity` counts all rows of the product. So compare the change with their sum.
    const productQuantity = this.#calculateProductQuantity(item, { rowQuantity: item.quantity })
    const currentProduct = { ...item, quantity: productQuantity }
    const isUnchanged = isPartOf<LineChange>(change, currentProduct)
    if (isUnchanged) return
    const earlierChange = this.#pendingChanges.get(item.productId)
    this.#pendingChanges.set(item.productId, { ...earlierChange, ...change })
    this.notifyListeners()
    if (!this.#saving) this.#startSavingChanges()
  }

  #startSavingChanges() {
    this.#saving = this.#savePendingChanges().finally(() => {
      this.#saving = undefined
    })
    const { checkoutController: checkout } = scope
    const { pendingLineChanges: earlierChanges } = checkout
    // Adding a product waits for this promise. Otherwise a removal that is still being saved could remove the product again.
    checkout.pendingLineChanges = Promise.allSettled([earlierChanges, this.#saving])
  }

  async #savePendingChanges() {
    let areAllSaved = true
    while (this.#pendingChanges.size > 0) {
      const [productId, change] = getFirstEntry(this.#pendingChanges)
      const errorText = await saveChangeAndGetError(productId, change)
      // If the customer has changed the product again meanwhile, a newer change is pending. Send that next, and ignore an error
      // of this one.
      const wasChangedAgain = this.#pendingChanges.get(productId) !== change
      if (wasChangedAgain) continue
      this.#pendingChanges.delete(productId)
      if (errorText) {
        areAllSaved = false
        showError(errorText)
      }
      this.notifyListeners()
    }
    // If this page has closed, the customer may be at the payment step. Restore the totals of that step, because the answers
    // about the cart have overwritten them.
    if (this.isDisposed) restoreTotalsUnlessPaymentStepSaves()
    return areAllSaved
  }
}

function restoreTotalsUnlessPaymentStepSaves() {
  const { checkoutController: checkout } = scope
  // If the payment step is saving, it loads the totals itself. Restoring them now would cancel its request.
  const isPaymentStepSaving = checkout.loading
  if (!isPaymentStepSaving) restoreTotalsOfPaymentStep(checkout)
}

export const getAllowedQuantity = (item: Item) => Math.trunc(item.stockAllowedSale)

const getRows = (productId: number) =>
  (scope.checkoutController.resumeOrderModel?.items ?? []).filter(item => item.productId === productId)

const sumQuantities = (rows: Item[]) => rows.reduce((sum, { quantity }) => sum + quantity, 0)

/** Returns the product as a single row with all its units. Undefined if it isn't in the cart. */
function getProductAsOneRow(productId: number) {
  const rows = getRows(productId)
  const [firstRow] = rows
  return firstRow && { ...firstRow, quantity: sumQuantities(rows) }
}

function applyChangeToRow(item: Item, change?: LineChange): Item {
  // The latest quantity counts the units in all rows of the product, but `item` is only one of these rows.
  const { quantity: productQuantity, ...otherFields } = getLatestLineValues(item, change)
  const rowQuantity = productQuantity === undefined ? item.quantity : calculateRowQuantity(item, productQuantity)
  const latestRow = { ...item, ...otherFields, quantity: rowQuantity }
  // Without a change, return the same object, so that the row isn't drawn again.
  const isUnchanged = isPartOf(latestRow, item)
  return isUnchanged ? item : latestRow
}

/**
 * Returns the latest quantity, warranty and price code of a product: those of the cart, overwritten by the customer's unsaved
 * change. `quantity` counts this product's units in all rows of the cart.
 */
function getLatestLineValues(item: Item, change: LineChange = {}): Partial<Item> {
  const { cartProducts, areLinesConfirmed } = scope.checkoutController
  // Take the values from `cartProducts`, because the page's row (`item`) may be older: it lacks units that were added since.
  const cartLine = cartProducts.find(({ idProduct }) => idProduct === item.productId)
  // Unconfirmed lines may differ from the service's cart. Without their values, the caller keeps those of the page's row.
  if (!cartLine || !areLinesConfirmed) return change
  // `ppl` is the code of a price that only the customers of a certain link get.
  const { quantity, idWarranty: warrantyId, ppl: hashPpl } = cartLine
  return { quantity, warrantyId, warrantyPeriod: getWarrantyPeriod(item, warrantyId), hashPpl, ...change }
}

function getWarrantyPeriod({ warrantyId, warrantyPeriod, guarantees }: Item, chosenId: number) {
  if (chosenId === warrantyId) return warrantyPeriod
  const chosenWarranty = guarantees.find(({ idGarantia }) => idGarantia === chosenId)
  return chosenWarranty?.periodo ?? 0
}

/** `productQuantity` counts the units in all rows of the product. Returns how many of them are in the row `item`. */
function calculateRowQuantity(item: Item, productQuantity: number) {
  // Each row is a delivery, and only the service can distribute the units. Until it does, the last row takes all that are left.
  // For example, if two rows have 2 units each and a fifth is added, they show 2 and 3.
  const rows = getRows(item.productId)
  const unitsInRowsBefore = sumQuantities(rows.slice(0, rows.indexOf(item)))
  const unitsLeft = Math.max(0, productQuantity - unitsInRowsBefore)
  const isLastRow = item === rows.at(-1)
  return isLastRow ? unitsLeft : Math.min(unitsLeft, item.quantity)
}

const getFirstEntry = <K, V>(map: Map<K, V>) => [...map][0]!

const absentProduct: LineChange = { quantity: 0, warrantyId: 0, warrantyPeriod: 0 }

/** Returns undefined if the change is saved, or if the product has left the cart. Otherwise returns a text that says why not. */
async function saveChangeAndGetError(productId: number, change: LineChange) {
  const { checkoutController: checkout } = scope
  const product = getProductAsOneRow(productId)
  if (!product) return
  const defaultText = 'Não foi possível atualizar o carrinho'
  try {
    const isSaved = await sendLineChange(checkout, product, change)
    if (isSaved) return
  } catch {
    // The change may be saved although its answer got lost. Load the cart to find out.
    const failure = await loadCartAndGetFailure()
    if (failure) return describeFailure(failure, defaultText)
    const isSavedAnyway = isPartOf(change, getProductAsOneRow(productId) ?? absentProduct)
    if (isSavedAnyway) return
  }
  return checkout.refusalMessage || defaultText // the change isn't saved
}

async function loadCartAndGetFailure() {
  try {
    await loadCart()
  } catch (error) {
    return diagnoseError(error)
  }
}

/** Returns false if the service refuses. */
function sendLineChange(checkout: CheckoutController, product: Item, change: LineChange) {
  const changedProduct = { ...product, ...getLatestLineValues(product, change) }
  if (!changedProduct.quantity) return removeProduct(checkout, product)
  // In spite of its name, `incrementProduct` also lowers the quantity and changes the warranty.
  return incrementProduct(checkout, changedProduct)
}
