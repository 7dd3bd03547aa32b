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
import { restoreTotalsForDelivery } from '../operations/resume'
import { loadCart } from './loadCart'

/** A row of the cart's page. A product that comes in several deliveries has a row in each of them. */
type Item = ItensProductResumeOrderModel

/** What the customer has changed of a product. `quantity` counts its units in the whole cart, and 0 removes it. */
type LineChange = Partial<Pick<Item, 'quantity' | 'warrantyId' | 'warrantyPeriod'>>

const noExtendedWarranty = { idGarantia: 0, periodo: 0 }

/** The rows of the cart. A change is visible at once and saved afterwards. If the service refuses it, the old value comes back. */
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
    return items.map(item => toLatestRow(item, this.#pendingChanges.get(item.productId))).filter(item => item.quantity > 0)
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
    this.#queueChange(item, { quantity: quantityOfOtherRows })
  }

  /** Changes the quantity of one row, or offers the limit if the product would exceed it. */
  async #changeQuantityWithinLimit(item: Item, rowQuantity: number) {
    const productQuantity = this.#getProductQuantity(item, { rowQuantity })
    if (productQuantity > getAllowedQuantity(item)) await this.#offerQuantityLimit(item)
    else this.#queueChange(item, { quantity: productQuantity })
  }

  /** Returns how many units of the product the whole cart has if this row has `rowQuantity`. */
  #getProductQuantity(item: Item, { rowQuantity }: { rowQuantity: number }) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    const hasOtherRows = rows.length > 1
    // Don't subtract for a single row: `item` may be older than `rows` and have another quantity.
    if (!hasOtherRows) return rowQuantity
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
    // Without a dialog, there is no limit to accept. Without changes, there is nothing to save.
    const isLimitAccepted = (await this.#limitDialog) ?? true
    if (!isLimitAccepted) return false
    const areChangesSaved = (await this.#saving) ?? true
    return areChangesSaved
  }

  #offerQuantityLimit(item: Item) {
    // While the dialog is open, `waitUntilSaved` waits for this promise.
    this.#limitDialog = this.#openLimitDialogAndApplyLimit(item).finally(() => {
      this.#limitDialog = undefined
    })
    return this.#limitDialog
  }

  /** Returns true if the customer has accepted the limit. */
  async #openLimitDialogAndApplyLimit(item: Item) {
    const limit = getAllowedQuantity(item)
    const isConfirmed = await openDialog('QuantityLimitDialog')
    // A quantity of 0 would remove the product.
    if (!isConfirmed || limit <= 0) return false
    this.#queueChange(item, { quantity: limit })
    return true
  }

  #queueChange(item: Item, change: LineChange) {
    // The quantity of a change counts all rows of the product, so compare it with their sum.
    const productQuantity = this.#getProductQuantity(item, { rowQuantity: item.quantity })
    const isUnchanged = hasValues({ ...item, quantity: productQuantity }, change)
    if (isUnchanged) return
    const earlierChange = this.#pendingChanges.get(item.productId)
    this.#pendingChanges.set(item.productId, { ...earlierChange, ...change })
    this.notifyListeners()
    if (!this.#saving) this.#startSaving()
  }

  #startSaving() {
    this.#saving = this.#savePendingChanges().finally(() => {
      this.#saving = undefined
    })
    // Adding a product waits for `pendingLineChanges`. Otherwise a removal that is still being saved could remove it again.
    const { checkoutController: checkout } = scope
    checkout.pendingLineChanges = Promise.allSettled([checkout.pendingLineChanges, this.#saving])
  }

  async #savePendingChanges() {
    let areAllSaved = true
    while (this.#pendingChanges.size > 0) {
      const [productId, change] = getFirstEntry(this.#pendingChanges)
      const { isSaved, errorText } = await saveChange(productId, change)
      // If the customer has changed the product again, the newer change is sent next, and an error of this one doesn't matter.
      const wasChangedAgain = this.#pendingChanges.get(productId) !== change
      if (wasChangedAgain) continue
      this.#pendingChanges.delete(productId)
      if (!isSaved) {
        areAllSaved = false
        showError(errorText)
      }
      this.notifyListeners()
    }
    // If this page has closed, a later step may be open. The answers about the cart have overwritten the totals of that step.
    if (this.isDisposed) restoreTotalsOfLaterStep()
    return areAllSaved
  }
}

function restoreTotalsOfLaterStep() {
  const { checkoutController: checkout } = scope
  // If the payment step is saving, it loads the totals itself. Restoring them now would cancel its request.
  const isPaymentStepSaving = checkout.loading
  if (!isPaymentStepSaving) restoreTotalsForDelivery(checkout)
}

export const getAllowedQuantity = (item: Item) => Math.trunc(item.stockAllowedSale)

const getRows = (productId: number) =>
  (scope.checkoutController.resumeOrderModel?.items ?? []).filter(item => item.productId === productId)

const sumQuantities = (rows: Item[]) => rows.reduce((sum, { quantity }) => sum + quantity, 0)

/** Returns the product as a single row with all its units. Undefined if it isn't in the cart. */
function findProduct(productId: number) {
  const rows = getRows(productId)
  const [firstRow] = rows
  return firstRow && { ...firstRow, quantity: sumQuantities(rows) }
}

/** Returns the row as the customer has changed it. */
function toLatestRow(item: Item, change?: LineChange): Item {
  const { quantity: productQuantity, ...otherFields } = getLatestProductFields(item, change)
  const quantity = productQuantity === undefined ? item.quantity : getRowQuantity(item, productQuantity)
  const fields = { ...otherFields, quantity }
  // Without a change, return the same object, so that the row isn't drawn again.
  const isUnchanged = isPartOf(fields, item)
  return isUnchanged ? item : { ...item, ...fields }
}

/**
 * Returns the latest values of a product: those of the cart, overwritten by the customer's unsaved change. `quantity` counts the
 * units in the whole cart.
 */
function getLatestProductFields(item: Item, change: LineChange = {}): Partial<Item> {
  const { cartProducts, areLinesConfirmed } = scope.checkoutController
  // `cartProducts` already has the units that were added after the last load. The page's row (`item`) doesn't.
  const cartLine = cartProducts.find(({ idProduct }) => idProduct === item.productId)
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

/** Returns how many of the product's units this row shows. If rows of 2 and 2 units get a fifth unit, they show 2 and 3. */
function getRowQuantity(item: Item, productQuantity: number) {
  const rows = getRows(item.productId)
  const rowsBefore = rows.slice(0, rows.indexOf(item))
  const unitsLeft = Math.max(0, productQuantity - sumQuantities(rowsBefore))
  // Only the service can distribute the units over the deliveries. Until its next answer, the last row takes the difference.
  const isLastRow = item === rows.at(-1)
  return isLastRow ? unitsLeft : Math.min(unitsLeft, item.quantity)
}

const getFirstEntry = <K, V>(map: Map<K, V>) => [...map][0]!

/** The values of a product that isn't in the cart. */
const absentProduct = { quantity: 0, warrantyId: 0, warrantyPeriod: 0 }

/** Returns true if the product already has the values of the change. */
const hasValues = (product: Item | undefined, change: LineChange) =>
  isPartOf<Required<LineChange>>(change, product ?? absentProduct)

/** If the change isn't saved, `errorText` tells the customer why. */
async function saveChange(productId: number, change: LineChange) {
  const { checkoutController: checkout } = scope
  const product = findProduct(productId)
  // The cart no longer has the product, so there is nothing to change.
  if (!product) return { isSaved: true, errorText: '' }
  const defaultText = 'Não foi possível atualizar o carrinho'
  let isSaved: boolean
  try {
    isSaved = await sendChange(checkout, product, change)
  } catch {
    // The change may be saved although its answer got lost. Load the cart to find out.
    const failure = await loadCartAndGetFailure()
    if (failure) return { isSaved: false, errorText: describeFailure(failure, defaultText) }
    isSaved = hasValues(findProduct(productId), change)
  }
  return { isSaved, errorText: checkout.refusalMessage || defaultText }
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
  const changedProduct = { ...product, ...getLatestProductFields(product, change) }
  if (!changedProduct.quantity) return removeProduct(checkout, product)
  // In spite of its name, `incrementProduct` also lowers the quantity and changes the warranty.
  return incrementProduct(checkout, changedProduct)
}
