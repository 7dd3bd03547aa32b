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
  const { value, failure } = await fetchProductOrAlternatives(page)
  if (!isNewest() || page.isDisposed) return
  page.isLoading = false
  page.failure = failure
  if (value) page.unavailable = value.unavailable
  if (value?.product) {
    setProduct(page, value.product, { pricedQuantity: 1 })
    loadRelatedAndReportView(page, value.product)
  }
  page.notifyListeners()
}

/** What the page shows. If both are undefined, it says that there is no such product. */
type PageContent = Partial<Pick<ProductDetailController, 'product' | 'unavailable'>>

async function fetchProductOrAlternatives(page: ProductDetailController): Promise<Result<PageContent>> {
  const { value: product, failure } = await fetchDetail(page)
  if (failure) return { failure }
  const isNoLongerSold = product === null
  return isNoLongerSold ? fetchUnavailableProductAndSimilar(page.productId) : { value: { product } }
}

/** Loads the product with the price for the selected quantity. If that fails, keeps the old price and returns an error text. */
export async function reloadProductOrGetError(page: ProductDetailController) {
  const isNewest = page.startRequest()
  const { quantity } = page
  const { value: product, failure } = await fetchDetail(page)
  if (!isNewest() || page.isDisposed) return undefined // a newer request brings the price, or the page has been closed
  if (!product) {
    const reason = failure?.reason ?? 'refused' // there is no failure if the store no longer sells the product
    // leave out the failure's message: it is the service's own text, and isn't written for customers
    return describeFailure({ reason }, 'Não foi possível atualizar o preço')
  }
  setProduct(page, product, { pricedQuantity: quantity })
  loadRelatedAndReportView(page, product)
  page.notifyListeners()
  return undefined
}

const fetchDetail = ({ productId, pplCode, partner, quantity }: ProductDetailController) =>
  ProductRepository.fetchProductDetail(productId, { pplCode, partner, quantity })

/** Shows a loaded product on the page. Its price per unit applies to a purchase of `pricedQuantity` units. */
function setProduct(page: ProductDetailController, product: ProductDetailModel, { pricedQuantity }: { pricedQuantity: number }) {
  const isSingleUnitPrice = pricedQuantity === 1
  // When an exclusive price starts or ends, the saved price for one unit is wrong. Replace it even with one for several units.
  const isOldPriceWrong = page.product?.ppl.active !== product.ppl.active
  if (isSingleUnitPrice || isOldPriceWrong) page.singleUnitProduct = product
  page.product = product
  page.productId = product.productId
  page.pricedQuantity = pricedQuantity
  removeRefusedOfferAndShowError(page, product.ppl)
}

function loadRelatedAndReportView(page: ProductDetailController, product: ProductDetailModel) {
  // First load what the customer waits for. A card only adds its product to the cart, so skip this for a card.
  if (!page.isForCard) loadSpecialistAndRelatedProducts(page, product)
  // also for a card, because adding its product to the cart counts as a view
  setLastProductView(product).catch(() => undefined) // for the recommendation service
  trackProductView(product) // for analytics
}

function removeRefusedOfferAndShowError(page: ProductDetailController, { active, errorMessage }: ProductDetailModel['ppl']) {
  const isRefused = !active && errorMessage
  if (!isRefused) return
  page.pplCode = null // the code of the exclusive price
  showError(errorMessage)
}

/** Saves the product as the last viewed one. The home page then reports the view to the recommendation service. */
async function setLastProductView({ productId, value: price }: ProductDetailModel) {
  const user = await scope.userController.waitForCustomer()
  lastProductView.value = { user, productId, price }
}

/** Returns what the page shows if the store no longer sells the product. */
async function fetchUnavailableProductAndSimilar(productId: number): Promise<Result<PageContent>> {
  const notFound = { value: {} } // the page then says "not found"
  const { value: productUnavailable, failure } = await ProductRepository.getUnavailableProduct(productId)
  if (failure) return { failure }
  if (!productUnavailable) return notFound
  const similar = await ProductRepository.fetchSimilarProducts(productUnavailable.productId, productUnavailable.subCategoryId)
  if (similar.failure) return { failure: similar.failure }
  // a product that is no longer sold is only shown together with enough similar products
  if (similar.value.length < minSimilarProducts) return notFound
  const [mostSimilar, ...others] = similar.value
  return { value: { unavailable: { productUnavailable, similarProduct: mostSimilar!, similarProducts: others } } }
}

/**
 * Loads whether the customer can talk to a specialist about the product. Also loads similar products if this one is sold out, or
 * else the offer "Compre junto" (buy together). If a request fails, the rest of the page still works.
 */
function loadSpecialistAndRelatedProducts(page: ProductDetailController, product: ProductDetailModel) {
  const { productId, categoryId, subCategoryId, value: price } = product

  /** Passes the answer to `setAnswer`, unless the page has loaded its product again in the meantime. */
  async function setAnswerUnlessOutdated<T>(request: Promise<T>, setAnswer: (answer: T) => void) {
    const answer = await request
    const isOutdated = page.product !== product
    if (isOutdated) return
    setAnswer(answer)
    page.notifyListeners()
  }

  const specialist = ProductRepository.producDetailtAttendant(categoryId, productId, subCategoryId, price)
  void setAnswerUnlessOutdated(specialist, ({ value: isAvailable }) => {
    if (isAvailable !== undefined) page.showAttendant = isAvailable
  })
  const hasExclusivePrice = !!page.pplCode
  if (product.isSoldOut) {
    const similar = ProductRepository.fetchSimilarProducts(productId, subCategoryId)
    void setAnswerUnlessOutdated(similar, ({ value = [] }) => setSimilarProducts(product, value))
  } else if (!hasExclusivePrice) {
    // the offer "Compre junto" is only for regular prices
    const otherProducts = ProductRepository.getProductsBuyTogether(productId)
    void setAnswerUnlessOutdated(otherProducts, ({ value }) => setBuyTogetherItems(page, value))
  }
}

/** Sets what the page recommends instead of a sold-out product: `outOfLineSimilar` at the top, and `similarProducts` below it. */
function setSimilarProducts(product: ProductDetailModel, similar: SimilarProductModel[]) {
  if (similar.length < minSimilarProducts) {
    product.similarProducts = []
  } else if (product.outOfLine) {
    // `outOfLineSimilar` already contains the successor of the discontinued product; the page shows the similar ones below it
    product.similarProducts = similar
  } else {
    const [mostSimilar, ...others] = similar
    // despite its name, this field also holds the first recommendation for a product that is sold out, but not discontinued
    product.outOfLineSimilar = mostSimilar
    product.similarProducts = others
  }
}
