import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'

interface SearchedItem {
  sku: string
  pid: string
}

/** Tells the recommendation service that a product card was opened. Never fails to its caller. */
export const productChaordics = (productCode: number, sku?: string) =>
  report('productChaordics', '/events/views/product', { pid: String(productCode), sku: sku || 0 })

/** Tells the recommendation service what a search found. Never fails to its caller. */
export const searchChaordics = (items: SearchedItem[], query: string, searchId: string) =>
  report('searchChaordics', '/views/search', { query, items, searchId })

async function report(name: string, path: string, event: object) {
  const { searchApiKey: apiKey, searchSecretKey: secretKey } = Environment
  try {
    const deviceId = await getPushToken()
    await post(Environment.urlChaordics, path, { ...event, apiKey, secretKey, source: 'app', deviceId }, { token: 'none' })
  } catch (error) {
    console.debug(`Fail ${name}() =>`, error)
  }
}
