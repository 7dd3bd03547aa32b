import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'

interface SearchedItem {
  sku: string
  pid: string
}

/** Reports a tap on a product card to the recommendation service, as a view of the product. It never throws. */
export const productChaordics = (productCode: number, sku?: string) =>
  sendRecommendationEvent('productChaordics', '/events/views/product', { pid: String(productCode), sku: sku || 0 })

/** Tells the recommendation service which products a search has found. It never throws. */
export const searchChaordics = (items: SearchedItem[], query: string, searchId: string) =>
  sendRecommendationEvent('searchChaordics', '/views/search', { query, items, searchId })

async function sendRecommendationEvent(nameForLog: string, path: string, event: object) {
  const { searchApiKey: apiKey, searchSecretKey: secretKey } = Environment
  try {
    const deviceId = await getPushToken() // the service knows each phone by its push token
    const body = { ...event, apiKey, secretKey, source: 'app', deviceId }
    await post(Environment.urlChaordics, path, body, { token: 'none' })
  } catch (error) {
    // the customer doesn't need this request, so its failure is only logged
    console.debug(`Fail ${nameForLog}() =>`, error)
  }
}
