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
import { removeProduct, incrementProduct as saveQuantityAndWarranty } from '../operations/lines'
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
    return items.map(item => applyNewestValues(item, this.#pendingChanges.get(item.productId))).filter(item => item.quantity > 0)
  }

  async incrementProduct(item: Item) {
    await this.#changeQuantityWithinLimit(item, item.quantity + 1)
  }

  /** Removes one unit. If the product then still exceeds its limit, sets the limit, because the service refuses more. */
  decrementProduct(item: Item) {
    const quantity = this.#countUnitsInOtherRows(item) + item.quantity - 1
    const limit = getAllowedQuantity(item)
    const hasLimit = limit > 0 // 0 if the product is sold out or the service sends no limit
    this.#queueChange(item, { quantity: hasLimit ? Math.min(quantity, limit) : quantity })
  }

  async setQuantity(item: Item, text: string) {
    await this.#changeQuantityWithinLimit(item, Number(text) || 1)
  }

  /** Removes this row. If the product has rows in other deliveries too, those rows stay. */
  removeProduct(item: Item) {
    const unitsInOtherRows = this.#countUnitsInOtherRows(item)
    if (unitsInOtherRows === 0) InsiderEvents.removeProductInsiderFromCart(String(item.productId))
    this.#queueChange(item, { quantity: unitsInOtherRows }) // a quantity of 0 removes the product
  }

  /** Changes the quantity of one row. If the product would then exceed its limit, offers the largest allowed quantity. */
  async #changeQuantityWithinLimit(item: Item, rowQuantity: number) {
    const productQuantity = this.#countUnitsInOtherRows(item) + rowQuantity
    const isAllowed = productQuantity <= getAllowedQuantity(item)
    if (isAllowed) this.#queueChange(item, { quantity: productQuantity })
    else await this.#offerAllowedQuantity(item)
  }

  async #offerAllowedQuantity(item: Item) {
    // Keep the promise, because `waitUntilSaved` must also wait for the customer's answer.
    this.#limitDialog = this.#setToLimitIfConfirmed(item).finally(() => {
      this.#limitDialog = undefined
    })
    await this.#limitDialog
  }

  /** Returns how many units of the same product come in other deliveries, which have their own rows. */
  #countUnitsInOtherRows(item: Item) {
    const rows = this.items.filter(({ productId }) => productId === item.productId)
    const isOnlyRow = rows.length <= 1
    // The subtraction could give another number than 0 here, because `item` may come from an earlier load than `rows`.
    if (isOnlyRow) return 0
    return sumQuantities(rows) - item.quantity
  }

  chooseWarranty(item: Item, warranty?: GuaranteesModel) {
    const { idGarantia, periodo } = warranty ?? noExtendedWarranty
    scope.checkoutController.warrantyOfferAnswered = true
    this.#queueChange(item, { warrantyId: idGarantia, warrantyPeriod: periodo })
  }

  /** Returns false if the customer wants more units than allowed and declines the maximum, or if a change isn't saved. */
  async waitUntilSaved() {
    // If no dialog is open and nothing is being saved, these promises are undefined. That counts as a success.
    const isLimitAccepted = (await this.#limitDialog) ?? true
    if (!isLimitAccepted) return false
    const areChangesSaved = (await this.#saving) ?? true
    return areChangesSaved
  }

  /** Sets the largest allowed quantity if the customer accepts it in a dialog. Returns false if they decline, or if it is 0. */
  async #setToLimitIfConfirmed(item: Item) {
    const limit = getAllowedQuantity(item)
    const isConfirmed = await openDialog('QuantityLimitDialog')
    // The dialog only says that the quantity is too high. With a limit of 0, "Ok" must not remove the product.
    if (!isConfirmed || limit <= 0) return false
    this.#queueChange(item, { quantity: limit })
    return true
  }

  #queueChange(item: Item, change: LineChange) {
    // `change.quantity` counts all rows of the product, `item.quantity` only one. So compare the change with the whole product.
    const product = { ...item, quantity: this.#countUnitsInOtherRows(item) + item.quantity }
    const isUnchanged = isPartOf<LineChange>(change, product)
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
    // Adding a product waits for this promise. Otherwise a removal that isn't saved yet could remove the newly added product.
    checkout.pendingLineChanges = Promise.allSettled([checkout.pendingLineChanges, this.#saving])
  }

  async #savePendingChanges() {
    let areAllSaved = true
    while (this.#pendingChanges.size > 0) {
      const { isRefused } = await this.#saveNextChange()
      if (isRefused) areAllSaved = false
    }
    // If this page has closed, the payment step may be open. It needs the totals of the chosen delivery, which saving replaces.
    if (this.isDisposed) restoreTotalsUnlessPaymentStepSaves()
    return areAllSaved
  }

  async #saveNextChange() {
    const [productId, change] = getFirstEntry(this.#pendingChanges)
    const errorText = await saveChangeAndGetError(productId, change)
    // If the customer has changed the product again meanwhile, this error doesn't matter: the newer change is saved next.
    const isNewestChange = this.#pendingChanges.get(productId) === change
    if (!isNewestChange) return { isRefused: false }
    this.#pendingChanges.delete(productId)
    if (errorText) showError(errorText)
    this.notifyListeners()
    return { isRefused: !!errorText }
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

function applyNewestValues(item: Item, pendingChange?: LineChange): Item {
  const product = { ...getConfirmedLineValues(item), ...pendingChange }
  // `product.quantity` counts the units in all rows of the product. `item` is only one of these rows.
  const rowQuantity = product.quantity === undefined ? item.quantity : calculateRowQuantity(item, product.quantity)
  const changedRow = { ...item, ...product, quantity: rowQuantity }
  // If no value differs, return the same object, so that the row isn't drawn again.
  const isUnchanged = isPartOf(changedRow, item)
  return isUnchanged ? item : changedRow
}

/** Returns what the service's cart says about a product. `quantity` counts all its units, in one or more deliveries. */
function getConfirmedLineValues(item: Item): Partial<Item> {
  const { cartProducts, areLinesConfirmed } = scope.checkoutController
  // Unconfirmed lines may differ from the service's cart. So return no values for them: the callers then keep those of `item`.
  if (!areLinesConfirmed) return {}
  // Take the values from `cartProducts`, because the page's row (`item`) may be older: it lacks units that were added since.
  const cartLine = cartProducts.find(({ idProduct }) => idProduct === item.productId)
  if (!cartLine) return { quantity: 0 } // it was removed
  // `ppl` is the code of an exclusive price, which only customers who have opened a certain link get.
  const { quantity, idWarranty: warrantyId, ppl: hashPpl } = cartLine
  return { quantity, warrantyId, warrantyPeriod: getWarrantyPeriod(item, warrantyId), hashPpl }
}

function getWarrantyPeriod({ warrantyId, warrantyPeriod, guarantees }: Item, chosenId: number) {
  if (chosenId === warrantyId) return warrantyPeriod
  const chosenWarranty = guarantees.find(({ idGarantia }) => idGarantia === chosenId)
  return chosenWarranty?.periodo ?? 0
}

/** A product has one row for each of its deliveries. Returns how many of its units the row `item` shows. */
function calculateRowQuantity(item: Item, productQuantity: number) {
  // Only the service knows how many units come in each delivery. Until it answers, added units appear in the last row, and
  // removed units disappear there first. For example, if two rows have 2 units each and a fifth is added, they show 2 and 3.
  const rows = getRows(item.productId)
  const rowsAbove = rows.slice(0, rows.indexOf(item))
  const unitsLeft = Math.max(0, productQuantity - sumQuantities(rowsAbove))
  const isLastRow = item === rows.at(-1)
  return isLastRow ? unitsLeft : Math.min(item.quantity, unitsLeft)
}

const getFirstEntry = <K, V>(map: Map<K, V>) => [...map][0]!

const absentProduct: LineChange = { quantity: 0, warrantyId: 0, warrantyPeriod: 0 }

const noError = undefined
const defaultErrorText = 'Não foi possível atualizar o carrinho'

/** Returns a text that says why the change isn't saved, or `noError`. */
async function saveChangeAndGetError(productId: number, change: LineChange) {
  const product = getProductAsOneRow(productId)
  if (!product) return noError // it has left the cart, so there is nothing to change
  try {
    const isSaved = await sendLineChange(product, change)
    return isSaved ? noError : getLatestRefusalText()
  } catch {
    return loadCartAndGetErrorIfUnsaved(productId, change)
  }
}

/** The change may be saved although its answer got lost. Loads the cart to find out. */
async function loadCartAndGetErrorIfUnsaved(productId: number, change: LineChange) {
  try {
    await loadCart()
  } catch (error) {
    return describeFailure(await diagnoseError(error), defaultErrorText)
  }
  const loadedProduct = getProductAsOneRow(productId) ?? absentProduct
  const isSaved = isPartOf(change, loadedProduct)
  return isSaved ? noError : getLatestRefusalText()
}

const getLatestRefusalText = () => scope.checkoutController.refusalMessage || defaultErrorText

/** Returns false if the service refuses. */
function sendLineChange(product: Item, change: LineChange) {
  const { checkoutController: checkout } = scope
  // `product` may be outdated, because the service may have confirmed newer values since the totals were loaded.
  const changedProduct = { ...product, ...getConfirmedLineValues(product), ...change }
  const isRemoved = !changedProduct.quantity
  return isRemoved ? removeProduct(checkout, product) : saveQuantityAndWarranty(checkout, changedProduct)
}
