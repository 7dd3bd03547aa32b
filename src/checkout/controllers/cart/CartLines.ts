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
  /** The changes that aren't saved yet, by product. */
  #pendingChanges = new Map<number, LineChange>()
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
    this.#queueChange(item, { quantity: this.#getProductQuantity(item, { rowQuantity: item.quantity - 1 }) })
  }

  async setQuantity(item: Item, text: string) {
    await this.#changeQuantityWithinLimit(item, Number(text) || 1)
  }

  /** Removes this row. If the product comes in other deliveries too, it stays in the cart with their units. */
  removeProduct(item: Item) {
    const quantityOfOtherRows = this.#getProductQuantity(item, { rowQuantity: 0 })
    if (!quantityOfOtherRows) InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    // A change has the quantity of the whole product. If only this row had units, the quantity is now 0, which removes the
    // product.
    this.#queueChange(item, { quantity: quantityOfOtherRows })
  }

  /** Changes the quantity of one row. If the product would then exceed its limit, offers the largest allowed quantity. */
  async #changeQuantityWithinLimit(item: Item, rowQuantity: number) {
    const productQuantity = this.#getProductQuantity(item, { rowQuantity })
    if (productQuantity <= getAllowedQuantity(item)) return this.#queueChange(item, { quantity: productQuantity })
    // Keep the promise, because `waitUntilSaved` must also wait for the customer's answer.
    this.#limitDialog = this.#offerAllowedQuantity(item).finally(() => {
      this.#limitDialog = undefined
    })
    await this.#limitDialog
  }

  /** Returns how many units of the product the whole cart has if this row has `rowQuantity`. */
  #getProductQuantity(item: Item, { rowQuantity }: { rowQuantity: number }) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    const isOnlyRow = rows.length <= 1
    // Return `rowQuantity` as it is. If `item` is older than `rows`, its quantity differs, and the subtraction below would be
    // wrong.
    if (isOnlyRow) return rowQuantity
    const quantityOfOtherRows = sumQuantities(rows) - item.quantity
    return quantityOfOtherRows + rowQuantity
  }

  /** Without `warranty`, the product has only its manufacturer's warranty. */
  chooseWarranty(item: Item, warranty?: GuaranteesModel) {
    const { idGarantia, periodo } = warranty ?? noExtendedWarranty
    scope.checkoutController.warrantyOfferAnswered = true
    this.#queueChange(item, { warrantyId: idGarantia, warrantyPeriod: periodo })
  }

  /** Returns false if the customer doesn't accept the limit of a product, or if a change isn't saved. */
  async waitUntilSaved() {
    // Both promises are undefined if there is nothing to wait for.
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
    // `item` is the row as the page shows it, with the customer's unsaved changes. The quantity of a change counts all rows of
    // the product, so compare it with their sum.
    const productQuantity = this.#getProductQuantity(item, { rowQuantity: item.quantity })
    const isUnchanged = isPartOf<LineChange>(change, { ...item, quantity: productQuantity })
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
      // Each change is a new object. If the customer has changed the product again, the newer change is sent next, and an error
      // of this one doesn't matter.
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

/** Returns the row as the customer has changed it. */
function applyChangeToRow(item: Item, change?: LineChange): Item {
  const changedFields = getLatestQuantityAndWarranty(item, change)
  // This counts the units in all rows of the product.
  const productQuantity = changedFields.quantity
  const rowQuantity = productQuantity === undefined ? item.quantity : getRowQuantity(item, productQuantity)
  const latestRow = { ...item, ...changedFields, quantity: rowQuantity }
  // Without a change, return the same object, so that the row isn't drawn again.
  const isUnchanged = isPartOf(latestRow, item)
  return isUnchanged ? item : latestRow
}

/**
 * Returns the latest quantity, warranty and price code of a product: those of the cart, overwritten by the customer's unsaved
 * change. `quantity` counts the units in the whole cart.
 */
function getLatestQuantityAndWarranty(item: Item, change: LineChange = {}): Partial<Item> {
  const { cartProducts, areLinesConfirmed } = scope.checkoutController
  // Take the values from `cartProducts`, because the page's row (`item`) may be older: it lacks units that were added since.
  const cartLine = cartProducts.find(({ idProduct }) => idProduct === item.productId)
  // While the lines aren't confirmed, they may differ from the service's cart. Then rely on the page's row.
  if (!cartLine || !areLinesConfirmed) return change
  // `ppl` is the code of an exclusive price.
  const { quantity, idWarranty: warrantyId, ppl: hashPpl } = cartLine
  return { quantity, warrantyId, warrantyPeriod: getWarrantyPeriod(item, warrantyId), hashPpl, ...change }
}

function getWarrantyPeriod({ warrantyId, warrantyPeriod, guarantees }: Item, chosenId: number) {
  if (chosenId === warrantyId) return warrantyPeriod
  const chosenWarranty = guarantees.find(({ idGarantia }) => idGarantia === chosenId)
  return chosenWarranty?.periodo ?? 0
}

/** Returns how many of the product's units this row shows. */
function getRowQuantity(item: Item, productQuantity: number) {
  const rows = getRows(item.productId)
  const rowsBefore = rows.slice(0, rows.indexOf(item))
  const unitsLeft = Math.max(0, productQuantity - sumQuantities(rowsBefore))
  // Each row is a delivery, and only the service can distribute the units. Until it does, the last row takes all that are left.
  // For example, if two rows have 2 units each and a fifth is added, they show 2 and 3.
  const isLastRow = item === rows.at(-1)
  return isLastRow ? unitsLeft : Math.min(unitsLeft, item.quantity)
}

const getFirstEntry = <K, V>(map: Map<K, V>) => [...map][0]!

const absentProduct: LineChange = { quantity: 0, warrantyId: 0, warrantyPeriod: 0 }

/** Returns undefined if the change is saved. Otherwise returns the text that tells the customer why not. */
async function saveChangeAndGetError(productId: number, change: LineChange) {
  const { checkoutController: checkout } = scope
  const product = getProductAsOneRow(productId)
  // The cart no longer has the product, so there is nothing to change.
  if (!product) return
  const defaultText = 'Não foi possível atualizar o carrinho'
  try {
    const isSaved = await sendChange(checkout, product, change)
    if (isSaved) return
  } catch {
    // The change may be saved although its answer got lost. Load the cart to find out.
    const failure = await loadCartAndGetFailure()
    if (failure) return describeFailure(failure, defaultText)
    const isSaved = isPartOf(change, getProductAsOneRow(productId) ?? absentProduct)
    if (isSaved) return
  }
  return checkout.refusalMessage || defaultText
}

async function loadCartAndGetFailure() {
  try {
    await loadCart()
  } catch (error) {
    return diagnoseError(error)
  }
}

/** Returns false if the service refuses. */
function sendChange(checkout: CheckoutController, product: Item, change: LineChange) {
  const changedProduct = { ...product, ...getLatestQuantityAndWarranty(product, change) }
  if (!changedProduct.quantity) return removeProduct(checkout, product)
  // In spite of its name, `incrementProduct` also lowers the quantity and changes the warranty.
  return incrementProduct(checkout, changedProduct)
}
