import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { describeFailure, type Failure } from '#/core/models/Result'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { reloadProductOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'
import { toMixpanelProductDetail } from './productTracking'

/** Loads how the selected quantity can be delivered to a postal code. */
export async function calculateShipping(page: ProductDetailController, zipCodeText: string) {
  const { product, quantity, lastFreightRequest } = page
  if (!product) return
  const zipCode = zipCodeText.replace(/\D/g, '') // "12345-678" becomes "12345678"
  if (zipCode.length !== 8) return endFreightCalculation(page, { errorText: 'Digite os 8 números do CEP' })
  const isRepeated = lastFreightRequest?.zipCode === zipCode && lastFreightRequest.quantity === quantity
  if (isRepeated) return
  // If only the quantity has changed, the customer isn't asking about another postal code. They may have chosen an address since
  // the last request, which then still counts.
  if (lastFreightRequest?.zipCode !== zipCode) scope.userController.setZipCodeShippingSimulator(zipCode)
  await loadFreight(page, product, zipCode)
}

async function loadFreight(page: ProductDetailController, product: ProductDetailModel, zipCode: string) {
  const { quantity } = page
  const request = { zipCode, quantity }
  page.lastFreightRequest = request
  page.isCalculatingShipping = true
  page.notifyListeners()
  const { value: freight, failure } = await ProductRepository.calcFreightDetail(product.productId, quantity, zipCode)
  // `refused` means that the store doesn't deliver to this postal code
  const isRefused = failure?.reason === 'refused'
  if (isRefused) scope.userController.clearZipCodeWithoutFreight(zipCode)
  const isOutdated = page.lastFreightRequest !== request // the customer has asked again, or `reloadPriceAndFreight` will
  if (isOutdated) return
  endFreightCalculation(page, failure ? { errorText: getFreightErrorText(failure) } : { freight })
  const hasResult = !failure || isRefused
  if (hasResult) trackFreightCalculation(product, quantity, freight)
}

function getFreightErrorText(failure: Failure) {
  const errorText = 'Não foi possível calcular o frete'
  return failure.reason === 'refused' ? `${errorText} para este CEP` : describeFailure(failure, errorText)
}

/** Shows the freight, or a text that tells the customer why there is none. */
function endFreightCalculation(page: ProductDetailController, result: { freight?: FreightDetailModel; errorText?: string }) {
  const { freight, errorText = '' } = result
  page.isCalculatingShipping = false
  page.freightDetail = freight
  page.freightError = errorText
  // otherwise `calculateShipping` would ignore the customer's next try as a repetition
  if (errorText) page.lastFreightRequest = undefined
  page.notifyListeners()
}

/** Call this after the cut-off time for today's express delivery: an order now arrives later than the page says. */
export async function reloadPriceAndFreight(page: ProductDetailController) {
  // If the latest request is still under way, its answer is ignored, because `lastFreightRequest` is now another object. With the
  // quantity 0, it equals no real request, so the customer can ask for the same postal code again.
  const oldRequest = page.lastFreightRequest && { ...page.lastFreightRequest, quantity: 0 }
  page.lastFreightRequest = oldRequest
  // even if the price can't be loaded, load the freight again below
  await reloadProductOrGetError(page)
  const hasAskedAgain = page.lastFreightRequest !== oldRequest // the customer, while the price was loading
  if (oldRequest && !hasAskedAgain) await loadFreight(page, page.product!, oldRequest.zipCode)
}

/** Reports the ways of delivery to analytics. `freight` is undefined if the product can't be delivered to the postal code. */
function trackFreightCalculation(product: ProductDetailModel, quantity: number, freight: FreightDetailModel | undefined) {
  const stores = freight?.establishmentsPickup ?? []
  const pickups = stores.map(({ name, time }) => toMixpanelDelivery(`Retira loja - ${name}`, time, 'Grátis'))
  MixpanelManager.track('consult_shipping_product_page', {
    ...toMixpanelProductDetail(product),
    'CEP Consulta': freight?.zipCode,
    'Formas de entrega': [...toMixpanelExpressDeliveries(product, freight), toMixpanelNormalDelivery(freight), ...pickups],
    Quantidade: quantity,
  })
}

/**
 * Analytics expects an entry for the normal delivery even if the store doesn't deliver to the postal code. The price is then
 * "Grátis" (free), odd as that is. The price of a free delivery is 0.
 */
const toMixpanelNormalDelivery = (freight: FreightDetailModel | undefined) =>
  toMixpanelDelivery('Entrega Normal', freight?.time, freight?.freightValue ?? 'Grátis')

function toMixpanelExpressDeliveries(product: ProductDetailModel, freight: FreightDetailModel | undefined) {
  const isExpressPossible = Data.genericConfig.habilitaEntregaZuno && product.expressDelivery
  const express = freight?.zunousDeliveryOption // "Zuno" is the express delivery
  if (!isExpressPossible || !express) return []
  return [toMixpanelDelivery('Entrega Expressa', express.time, express.calculatedShippingValue || 'Grátis')]
}

const toMixpanelDelivery = (name: string, days: number | null | undefined, price: number | string) => ({
  'Forma de entrega': name,
  // analytics expects the text also without a number of days, as "Em até  dias úteis"
  'Tempo de entrega': `Em até ${days ?? ''} dias úteis`,
  Valor: price,
})
