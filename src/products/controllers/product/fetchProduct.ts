import { scope } from '#/appConfig/scope'
import { describeFailure, type Result } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { lastProductView } from '#/products/controllers/productViews'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { setBuyTogetherItems } from './buyTogether'
import { ProductDetailController, type ProductDetailParams } from './ProductDetailController'
import { trackProductView } from './productTracking'

/** If there are fewer similar products, the page offers none of them. */
const minSimilarProducts = 5

/** Creates the controller of a product's page, and starts to load the product. */
export function createControllerAndLoadProduct(params: ProductDetailParams) {
  const page = new ProductDetailController(params)
  void fetchProduct(page)
  return page
}

/** Loads the product, and resets the quantity to 1. If the store no longer sells it, loads similar products instead. */
export async function fetchProduct(page: ProductDetailController) {
  const isNewest = page.startRequest()
  const isOutdated = () => !isNewest() || page.isDisposed
  page.isLoading = true
  page.quantity = 1
  page.notifyListeners()
  const { value: product, failure } = await fetchDetail(page)
  const unavailable = product === null ? await fetchUnavailableWithSimilar(page.productId) : undefined
  if (isOutdated()) return
  page.isLoading = false
  page.failure = failure ?? unavailable?.failure
  if (!page.failure) page.unavailable = unavailable?.value ?? undefined
  if (product) setProductAndLoadRelated(page, product, 1)
  page.notifyListeners()
}

/** Loads the price for the selected quantity. If that fails, keeps the old price and returns an error text for the customer. */
export async function loadPriceOrGetError(page: ProductDetailController) {
  const isNewest = page.startRequest()
  const { quantity } = page
  const { value: product, failure } = await fetchDetail(page)
  if (!isNewest() || page.isDisposed) return
  if (!product) {
    const errorText = 'Não foi possível atualizar o preço'
    // leave out the service's own message: it isn't written for customers
    return failure ? describeFailure({ reason: failure.reason }, errorText) : errorText
  }
  setProductAndLoadRelated(page, product, quantity)
  page.notifyListeners()
}

const fetchDetail = ({ productId, pplCode, partner, quantity }: ProductDetailController) =>
  ProductRepository.fetchProductDetail(productId, { pplCode, partner, quantity })

/** Shows a product whose price is for this quantity. */
function setProductAndLoadRelated(page: ProductDetailController, product: ProductDetailModel, quantity: number) {
  const { ppl } = product
  const { errorMessage } = ppl
  // when an exclusive price has ended, the old price for one unit is no longer valid
  const hasOfferChanged = page.product?.ppl.active !== ppl.active
  page.product = product
  page.productId = product.productId
  page.pricedQuantity = quantity
  if (quantity === 1 || hasOfferChanged) page.singleUnitProduct = product
  const isOfferRefused = !ppl.active && errorMessage
  if (isOfferRefused) {
    page.pplCode = null
    OurSnackbar.snackBarOf(true, errorMessage)
  }
  // start the requests that the customer waits for before those that only report the view
  if (!page.isForCard) loadSpecialistAndRelatedProducts(page, product)
  publishAndTrackView(product)
}

/** Tells the home and the analytics services that the product was viewed. */
function publishAndTrackView(product: ProductDetailModel) {
  const { productId, value: price } = product
  void scope.userController
    .waitForCustomer()
    .then(user => {
      lastProductView.value = { user, productId, price }
    })
    .catch(() => undefined)
  trackProductView(product)
}

/** Loads a product that the store no longer sells, and similar ones. Null if the service has too few of them. */
async function fetchUnavailableWithSimilar(productId: number): Promise<Result<ProductDetailController['unavailable'] | null>> {
  const { value: productUnavailable, failure } = await ProductRepository.getUnavailableProduct(productId)
  if (failure) return { failure }
  if (!productUnavailable) return { value: null }
  const similar = await ProductRepository.fetchSimilarProducts(productUnavailable.productId, productUnavailable.subCategoryId)
  if (similar.failure) return similar
  const [similarProduct, ...similarProducts] = similar.value
  const hasEnough = similarProduct && similar.value.length >= minSimilarProducts
  return { value: hasEnough ? { productUnavailable, similarProduct, similarProducts } : null }
}

/**
 * Loads what the page offers besides the product: a talk with a specialist, and products to buy together, or similar ones if it
 * is sold out. Each appears when it arrives. If one can't be loaded, the rest of the page still works.
 */
function loadSpecialistAndRelatedProducts(page: ProductDetailController, product: ProductDetailModel) {
  const { productId, categoryId, subCategoryId, value } = product
  const setWhenLoaded = <T>(request: Promise<T>, setAnswer: (answer: T) => void) =>
    request.then(
      answer => {
        const isOutdated = page.product !== product
        if (isOutdated) return
        setAnswer(answer)
        page.notifyListeners()
      },
      () => undefined,
    )

  const attendant = ProductRepository.producDetailtAttendant(categoryId, productId, subCategoryId, value)
  void setWhenLoaded(attendant, ({ value: isAvailable }) => {
    page.showAttendant = isAvailable ?? page.showAttendant
  })
  if (product.stock <= 0) {
    const similar = ProductRepository.fetchSimilarProducts(productId, subCategoryId)
    void setWhenLoaded(similar, ({ value = [] }) => setSimilarProducts(product, value))
  } else if (!page.pplCode) {
    const companions = ProductRepository.getProductsBuyTogether(productId)
    void setWhenLoaded(companions, ({ value }) => setBuyTogetherItems(page, value))
  }
}

/**
 * Sets what the page offers instead of a product that is sold out. The first similar product is shown more prominently. For a
 * discontinued product the store itself names the one to show there, its successor.
 */
function setSimilarProducts(product: ProductDetailModel, similar: SimilarProductModel[]) {
  const hasEnough = similar.length >= minSimilarProducts
  if (hasEnough && !product.outOfLine) product.outOfLineSimilar = similar.shift()
  product.similarProducts = hasEnough ? similar : []
}
