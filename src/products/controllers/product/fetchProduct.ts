import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { NoConnection } from '#/core/repository/http'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { offerTogether } from './buyTogether'
import type { ProductDetailController } from './ProductDetailController'
import { reportView } from './productReports'

/** With fewer similar products a page of its own isn't worth it. */
const enoughSimilar = 5

/**
 * Asks for the product, priced for a quantity. With `load` the page begins anew; without, it keeps what it shows until
 * the new prices are there, also when they never come: then the answer is false.
 */
export async function fetchProduct(page: ProductDetailController, { load = true, qtd = 1 } = {}) {
  const isNewest = page.newestLoad()
  if (load) {
    page.isLoading = true
    page.quantity = qtd
    page.notifyListeners()
  }
  const { productId, pplCode, partner } = page
  try {
    const product = await ProductRepository.fetchProductDetail(productId, { pplCode, partner, quantity: qtd })
    const unavailable = product || !load ? undefined : await findUnavailable(productId)
    if (!isNewest() || page.isDisposed) return true
    if (!product && !load) return cannotPrice('Não foi possível atualizar o preço')
    page.failure = ''
    page.product = product
    page.unavailable = unavailable
    if (product) show(page, product, qtd)
    return true
  } catch (error) {
    if (!isNewest() || page.isDisposed) return true
    const isOffline = error instanceof NoConnection
    if (!load) return cannotPrice(isOffline ? error.message : 'Não foi possível atualizar o preço')
    page.failure = isOffline ? 'Sem internet' : 'Não foi possível carregar o produto'
    return false
  } finally {
    if (isNewest()) {
      page.isLoading = false
      page.notifyListeners()
    }
  }
}

function cannotPrice(reason: string) {
  OurSnackbar.snackBarOf(true, reason)
  return false
}

function show(page: ProductDetailController, product: ProductDetailModel, quantity: number) {
  page.productId = product.productId
  page.pricedQuantity = quantity
  // what the customer waits for is asked before anything is reported
  if (!page.isFromSearchScreen) addOffers(page, product)
  const { productId, value } = product
  void scope.userController
    .whenKnown()
    .then(user => scope.productController.clickViewProductDetail(user, productId, value))
    .catch(() => undefined)
  reportView(product)

  const { active, errorMessage } = product.ppl
  if (active || !errorMessage) return
  page.pplCode = null
  OurSnackbar.snackBarOf(true, errorMessage)
}

async function findUnavailable(productId: number) {
  const productUnavailable = await ProductRepository.getUnavailableProduct(productId)
  if (!productUnavailable) return
  const similar = await ProductRepository.fetchSimilarProducts(productUnavailable.productId, productUnavailable.subCategoryId)
  const [similarProduct, ...similarProducts] = similar
  return similarProduct && similar.length >= enoughSimilar ? { productUnavailable, similarProduct, similarProducts } : undefined
}

/** What the page offers beside the product arrives when it may; without it nothing else is missing. */
function addOffers(page: ProductDetailController, product: ProductDetailModel) {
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

  void offer(ProductRepository.producDetailtAttendant(categoryId, productId, subCategoryId, value), isOffered => {
    page.showAttendant = isOffered
  })
  if (product.stock <= 0) {
    void offer(ProductRepository.fetchSimilarProducts(productId, subCategoryId), similar => offerSimilar(product, similar))
  } else if (!page.pplCode) {
    void offer(ProductRepository.getProductsBuyTogether(productId), answer => offerTogether(page, product, answer))
  }
}

/** A product that may come back offers one of them above all; one that is out of line has its successor for that. */
function offerSimilar(product: ProductDetailModel, similar: SimilarProductModel[]) {
  if (similar.length < enoughSimilar) return
  if (!product.outOfLine) product.outOfLineSimilar = similar.shift()
  product.similarProducts = similar
}
