/*
 * Builds the product suggestions for a cart from two services, asked one after the other. Both
 * answers are turned into the same model, whose first argument records which source a product came
 * from. An answer that isn't OK counts as an empty list, so a refused first request leads to the
 * second service just as an empty one does.
 */
import { read } from '#/core/models/read'
import { type Answer, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'
import { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'

/** Returns products that go with those in the cart. If the recommendation service has none, asks the checkout service. */
export async function getProductCartDetailChaord(checkoutId: number, productIds: number[], clientId?: number) {
  const recommended = await fetchRecommendedProducts(productIds, clientId)
  const products = recommended.length ? recommended : await fetchBuyTogetherProducts(checkoutId)
  // a product without a code can't be opened or bought
  return products.filter(product => product.id)
}

async function fetchRecommendedProducts(productIds: number[], clientId?: number) {
  const answer = await post(Environment.urlProduct, '/recomendacoes', {
    apiKey: Environment.searchApiKey,
    secretKey: Environment.searchSecretKey,
    name: 'cart',
    source: 'mobile',
    deviceId: await getPushToken(),
    userId: clientId ?? null,
    url: Environment.storeWebAddress,
    productFormat: 'onlyIds',
    homologation: false,
    productId: productIds,
  })
  return answer.isOk ? parseRecommendations(answer) : []
}

/** The answer is `{ results: { top: [{ displays: [{ recommendations: […] }] }] } }`. */
function parseRecommendations(answer: Answer) {
  // Only the first shelf and its first display are used. With `top: []`, `shelf` is undefined, and
  // the `?? []` on the next line keeps the destructuring from throwing, so the result is an empty
  // list.
  const [shelf] = answer.read('results').list('top', read)
  const [display] = shelf?.list('displays', read) ?? []
  return display?.list('recommendations', json => ProductsCartAnimationModel.fromJson('inspiredByNavegation', json)) ?? []
}

async function fetchBuyTogetherProducts(checkoutId: number) {
  const answer = await get(Environment.urlCheckout, path`/carrinho/comprejunto/checkout/${checkoutId}`)
  if (!answer.isOk) return []
  // The caller filters this list, so a missing one has to become `[]`.
  return answer.parseList('results', json => ProductsCartAnimationModel.fromJson('buyTogether', json)) ?? []
}
