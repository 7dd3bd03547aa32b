import { scope } from '#/appConfig/scope'
import { describeFailure, type Result } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import { lastProductView } from '#/products/controllers/productViews'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { setBuyTogetherItems } from './buyTogether'
import { ProductDetailController, type ProductDetailParams } from './ProductDetailController'
import { trackProductView } from './productTracking'

/** If there are fewer similar products, the page offers none of them. */
const minSimilarProducts = 5

export function createControllerAndLoadProduct(params: ProductDetailParams) {
  const page = new ProductDetailController(params)
  void fetchProduct(page)
  return page
}

/** Loads the product, and resets the quantity to 1. If the store no longer sells it, loads similar products instead. */
export async function fetchProduct(page: ProductDetailController) {
  const isNewest = page.startRequest()
  page.isLoading = true
  page.quantity = 1
  page.notifyListeners()
  const { value: product, failure } = await fetchDetail(page)
  const isNoLongerSold = product === null
  const unavailableResult = isNoLongerSold ? await fetchUnavailableWithSimilar(page.productId) : undefined
  if (!isNewest() || page.isDisposed) return
  page.isLoading = false
  page.failure = failure ?? unavailableResult?.failure
  if (!page.failure) page.unavailable = unavailableResult?.value ?? undefined
  if (product) setProductAndLoadRelated(page, product, { pricedQuantity: 1 })
  page.notifyListeners()
}

/** Loads the product with the price for the selected quantity. If that fails, keeps the old price and returns an error text. */
export async function reloadProductOrGetError(page: ProductDetailController) {
  const isNewest = page.startRequest()
  const { quantity } = page
  const { value: product, failure } = await fetchDetail(page)
  if (!isNewest() || page.isDisposed) return
  if (!product) {
    // if there is no failure either, the store no longer sells the product
    const reason = failure?.reason ?? 'refused'
    // leave out the failure's message: it is the service's own text, and isn't written for customers
    return describeFailure({ reason }, 'Não foi possível atualizar o preço')
  }
  setProductAndLoadRelated(page, product, { pricedQuantity: quantity })
  page.notifyListeners()
}

const fetchDetail = ({ productId, pplCode, partner, quantity }: ProductDetailController) =>
  ProductRepository.fetchProductDetail(productId, { pplCode, partner, quantity })

/** Shows a loaded product on the page, then loads what the page offers besides it. Its price is for `pricedQuantity` units. */
function setProductAndLoadRelated(
  page: ProductDetailController,
  product: ProductDetailModel,
  { pricedQuantity }: { pricedQuantity: number },
) {
  // when an exclusive price has started or ended, the old price in `singleUnitProduct` is no longer valid
  const hasOfferChanged = page.product?.ppl.active !== product.ppl.active
  page.product = product
  page.productId = product.productId
  page.pricedQuantity = pricedQuantity
  if (pricedQuantity === 1 || hasOfferChanged) page.singleUnitProduct = product
  removeRefusedOffer(page, product.ppl)
  // first the requests that the customer waits for, then those that report the view
  if (!page.isForCard) loadSpecialistAndRelatedProducts(page, product)
  setLastProductView(product).catch(() => undefined)
  trackProductView(product)
}

/** If the store refuses the exclusive price, removes its code from the page and tells the customer why. */
function removeRefusedOffer(page: ProductDetailController, { active, errorMessage }: ProductDetailModel['ppl']) {
  const isRefused = !active && errorMessage
  if (!isRefused) return
  page.pplCode = null
  showError(errorMessage)
}

/** Tells the home page that the product was viewed. */
async function setLastProductView({ productId, value: price }: ProductDetailModel) {
  const user = await scope.userController.waitForCustomer()
  lastProductView.value = { user, productId, price }
}

/** Loads a product that the store no longer sells, and similar ones. The value is null if there are too few of them. */
async function fetchUnavailableWithSimilar(productId: number): Promise<Result<ProductDetailController['unavailable'] | null>> {
  const { value: productUnavailable, failure } = await ProductRepository.getUnavailableProduct(productId)
  if (failure) return { failure }
  if (!productUnavailable) return { value: null }
  const similar = await ProductRepository.fetchSimilarProducts(productUnavailable.productId, productUnavailable.subCategoryId)
  if (similar.failure) return similar
  // with too few products to offer, the page only says that this one wasn't found
  if (similar.value.length < minSimilarProducts) return { value: null }
  const [mostSimilar, ...others] = similar.value
  return { value: { productUnavailable, similarProduct: mostSimilar!, similarProducts: others } }
}

/** Loads what the page offers besides the product. If a request fails, the rest of the page still works. */
function loadSpecialistAndRelatedProducts(page: ProductDetailController, product: ProductDetailModel) {
  const { productId, categoryId, subCategoryId, value: price } = product

  /** Ignores an answer that arrives after the page has replaced the product. */
  async function setWhenLoaded<T>(request: Promise<T>, setAnswer: (answer: T) => void) {
    const answer = await request
    const isOutdated = page.product !== product
    if (isOutdated) return
    setAnswer(answer)
    page.notifyListeners()
  }

  const specialist = ProductRepository.producDetailtAttendant(categoryId, productId, subCategoryId, price)
  void setWhenLoaded(specialist, ({ value: isAvailable }) => {
    if (isAvailable !== undefined) page.showAttendant = isAvailable
  })
  const hasExclusivePrice = !!page.pplCode
  if (product.isSoldOut) {
    const similar = ProductRepository.fetchSimilarProducts(productId, subCategoryId)
    void setWhenLoaded(similar, ({ value = [] }) => setSimilarProducts(product, value))
  } else if (!hasExclusivePrice) {
    // the offer "Compre junto" is only for regular prices
    const companions = ProductRepository.getProductsBuyTogether(productId)
    void setWhenLoaded(companions, ({ value }) => setBuyTogetherItems(page, value))
  }
}

/** Sets the products that are offered instead of a sold-out one: `outOfLineSimilar`, and below it `similarProducts`. */
function setSimilarProducts(product: ProductDetailModel, similar: SimilarProductModel[]) {
  if (similar.length < minSimilarProducts) {
    product.similarProducts = []
  } else if (product.outOfLine) {
    // the store has already chosen `outOfLineSimilar`, the successor of a discontinued product
    product.similarProducts = similar
  } else {
    const [mostSimilar, ...others] = similar
    // the page shows it in the same place as a successor
    product.outOfLineSimilar = mostSimilar
    product.similarProducts = others
  }
}
