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

/** With fewer similar products a page of its own isn't worth it. */
const minSimilarProducts = 5

/** A page whose product is on its way. */
export function createProductPage(params: ProductDetailParams) {
  const page = new ProductDetailController(params)
  void fetchProduct(page)
  return page
}

/** Asks for the product; the page begins anew. */
export async function fetchProduct(page: ProductDetailController) {
  const isNewest = page.startRequest()
  const isOutdated = () => !isNewest() || page.isDisposed
  page.isLoading = true
  page.quantity = 1
  page.notifyListeners()
  const product = await fetchDetail(page)
  const unavailable = product.value === null ? await fetchUnavailable(page.productId) : undefined
  if (isOutdated()) return
  page.isLoading = false
  page.failure = product.failure ?? unavailable?.failure
  if (!page.failure) page.unavailable = unavailable?.value ?? undefined
  if (product.value) setProduct(page, product.value, 1)
  page.notifyListeners()
}

/** Asks for the price of the chosen quantity, and keeps what is shown where none comes. Gives why, for the customer to read. */
export async function loadPrice(page: ProductDetailController) {
  const isNewest = page.startRequest()
  const { quantity } = page
  const { value: product, failure } = await fetchDetail(page)
  if (!isNewest() || page.isDisposed) return
  const fault = 'Não foi possível atualizar o preço'
  // the words of this service aren't written for customers
  if (!product) return failure ? describeFailure({ reason: failure.reason }, fault) : fault
  setProduct(page, product, quantity)
  page.notifyListeners()
}

const fetchDetail = ({ productId, pplCode, partner, quantity }: ProductDetailController) =>
  ProductRepository.fetchProductDetail(productId, { pplCode, partner, quantity })

function setProduct(page: ProductDetailController, product: ProductDetailModel, quantity: number) {
  const { productId, value, ppl } = product
  const isSamePrice = page.product?.ppl.active === ppl.active
  page.product = product
  page.productId = productId
  page.pricedQuantity = quantity
  if (quantity === 1 || !isSamePrice) page.singleUnitProduct = product
  if (!ppl.active && ppl.errorMessage) {
    page.pplCode = null
    OurSnackbar.snackBarOf(true, ppl.errorMessage)
  }
  // what the customer waits for is asked before anything is reported
  if (!page.isForCard) loadOffers(page, product)
  void scope.userController
    .waitForCustomer()
    .then(user => {
      lastProductView.value = { user, productId, price: value }
    })
    .catch(() => undefined)
  trackProductView(product)
}

/** Null where there is too little to show in its place. */
async function fetchUnavailable(productId: number): Promise<Result<ProductDetailController['unavailable'] | null>> {
  const { value: productUnavailable, failure } = await ProductRepository.getUnavailableProduct(productId)
  if (failure) return { failure }
  if (!productUnavailable) return { value: null }
  const similar = await ProductRepository.fetchSimilarProducts(productUnavailable.productId, productUnavailable.subCategoryId)
  if (similar.failure) return similar
  const [similarProduct, ...similarProducts] = similar.value
  const isEnough = similarProduct && similar.value.length >= minSimilarProducts
  return { value: isEnough ? { productUnavailable, similarProduct, similarProducts } : null }
}

/** What the page offers beside the product arrives when it may; without it nothing else is missing. */
function loadOffers(page: ProductDetailController, product: ProductDetailModel) {
  const { productId, categoryId, subCategoryId, value } = product
  const offer = <T>(request: Promise<T>, put: (found: T) => void) =>
    request.then(
      found => {
        if (page.product !== product) return
        put(found)
        page.notifyListeners()
      },
      () => undefined,
    )

  void offer(ProductRepository.producDetailtAttendant(categoryId, productId, subCategoryId, value), ({ value: isOffered }) => {
    page.showAttendant = isOffered ?? page.showAttendant
  })
  if (product.stock <= 0) {
    void offer(ProductRepository.fetchSimilarProducts(productId, subCategoryId), ({ value = [] }) =>
      setSimilarProducts(product, value),
    )
  } else if (!page.pplCode) {
    void offer(ProductRepository.getProductsBuyTogether(productId), ({ value }) => setBuyTogetherItems(page, value))
  }
}

/** A product that may come back offers one of them above all; one that is out of line has its successor for that. */
function setSimilarProducts(product: ProductDetailModel, similar: SimilarProductModel[]) {
  const isEnough = similar.length >= minSimilarProducts
  if (isEnough && !product.outOfLine) product.outOfLineSimilar = similar.shift()
  product.similarProducts = isEnough ? similar : []
}
