import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'

export interface SearchedItem {
  sku: string
  pid: string
}

/** Tells the recommendation service that a product card was opened. Never fails to its caller. */
export const productChaordics = (deviceId: string, productCode: number, sku?: string) =>
  report('productChaordics', '/events/views/product', { pid: String(productCode), sku: sku || 0, deviceId })

/** Tells the recommendation service what a search found. Never fails to its caller. */
export const searchChaordics = (deviceId: string, items: SearchedItem[], query: string, searchId: string) =>
  report('searchChaordics', '/views/search', { query, deviceId, items, searchId })

async function report(name: string, path: string, event: object) {
  const store = { apiKey: Environment.searchApiKey, secretKey: Environment.searchSecretKey, source: 'app' }
  try {
    await post(Environment.urlChaordics, path, { ...event, ...store }, { token: 'none' })
  } catch (error) {
    console.debug(`Fail ${name}() =>`, error)
  }
}
