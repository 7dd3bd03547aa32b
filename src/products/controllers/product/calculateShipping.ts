import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { describeFailure, type Failure } from '#/core/models/Result'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { loadPriceOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'
import { toMixpanelProductDetail } from './productTracking'

/**
 * Loads how the selected quantity can be delivered to a postal code, by default the last one. Does nothing if that has just been
 * requested. If the customer enters another postal code meanwhile, only that one counts.
 */
export async function calculateShipping(page: ProductDetailController, typedZipCode = page.lastFreightRequest?.zipCode ?? '') {
  const zipCode = typedZipCode.replace(/\D/g, '')
  const { product, quantity, lastFreightRequest: last } = page
  const isRepeated = last?.zipCode === zipCode && last.quantity === quantity
  if (!product || isRepeated) return
  const request = { zipCode, quantity }
  page.lastFreightRequest = request
  if (zipCode.length !== 8) return setFreightOrError(page, undefined, 'Digite os 8 números do CEP')

  page.isCalculatingShipping = true
  page.notifyListeners()
  scope.userController.setZipCodeShippingSimulator(zipCode)
  const { value: freight, failure } = await ProductRepository.calcFreightDetail(product.productId, quantity, zipCode)
  if (page.lastFreightRequest !== request) return
  setFreightOrError(page, freight, failure && getFreightErrorText(failure))
  const hasClearAnswer = !failure || failure.reason === 'refused'
  if (hasClearAnswer) trackFreightCalculation(product, quantity, freight)
}

function getFreightErrorText(failure: Failure) {
  const errorText = 'Não foi possível calcular o frete'
  return failure.reason === 'refused' ? `${errorText} para este CEP` : describeFailure(failure, errorText)
}

/** Shows the freight, or why there is none. After an error, the customer can send the same request again. */
function setFreightOrError(page: ProductDetailController, freight: FreightDetailModel | undefined, error = '') {
  page.isCalculatingShipping = false
  page.freightDetail = freight
  page.freightError = error
  if (!freight) page.lastFreightRequest = undefined
  page.notifyListeners()
}

/** Loads the price and the freight again after the cut-off time of the express delivery: the delivery shown is too early now. */
export async function reloadPriceAndFreight(page: ProductDetailController) {
  const { lastFreightRequest: oldRequest } = page
  page.lastFreightRequest = undefined
  await loadPriceOrGetError(page)
  const hasNewRequest = !!page.lastFreightRequest
  if (oldRequest && !hasNewRequest) await calculateShipping(page, oldRequest.zipCode)
}

function trackFreightCalculation(product: ProductDetailModel, quantity: number, freight: FreightDetailModel | undefined) {
  const buildDeliveryProperties = (name: string, days: number | null | undefined, price: number | string) => ({
    'Forma de entrega': name,
    'Tempo de entrega': `Em até ${days ?? ''} dias úteis`,
    Valor: price,
  })
  const express = Data.genericConfig.habilitaEntregaZuno && product.expressDelivery && freight?.zunousDeliveryOption
  MixpanelManager.track('consult_shipping_product_page', {
    ...toMixpanelProductDetail(product),
    'CEP Consulta': freight?.zipCode,
    'Formas de entrega': [
      ...(express
        ? [buildDeliveryProperties('Entrega Expressa', express.time, express.calculatedShippingValue || 'Grátis')]
        : []),
      buildDeliveryProperties('Entrega Normal', freight?.time, freight?.freightValue ?? 'Grátis'),
      ...(freight?.establishmentsPickup ?? []).map(store =>
        buildDeliveryProperties(`Retira loja - ${store.name}`, store.time, 'Grátis'),
      ),
    ],
    Quantidade: quantity,
  })
}
