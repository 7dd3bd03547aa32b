import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { describeFailure, type Failure } from '#/core/models/Result'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { loadPrice } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'
import { toMixpanelProductDetail } from './productTracking'

/** How the chosen quantity gets to a postal code. The last question counts, and the same one is sent once. */
export async function calculateShipping(page: ProductDetailController, typed = page.lastFreightRequest?.zipCode ?? '') {
  const zipCode = typed.replace(/\D/g, '')
  const { product, quantity, lastFreightRequest: last } = page
  if (!product || (last?.zipCode === zipCode && last.quantity === quantity)) return
  const question = { zipCode, quantity }
  page.lastFreightRequest = question
  if (zipCode.length !== 8) return setFreight(page, undefined, 'Digite os 8 números do CEP')

  page.isCalculatingShipping = true
  page.notifyListeners()
  scope.userController.setZipCodeShippingSimulator(zipCode)
  const { value: freight, failure } = await ProductRepository.calcFreightDetail(product.productId, quantity, zipCode)
  if (page.lastFreightRequest !== question) return
  setFreight(page, freight, failure && getFreightErrorText(failure))
  if (!failure || failure.reason === 'refused') trackFreight(product, quantity, freight)
}

function getFreightErrorText(failure: Failure) {
  const failing = 'Não foi possível calcular o frete'
  return failure.reason === 'refused' ? `${failing} para este CEP` : describeFailure(failure, failing)
}

/** Without an answer the same question may be asked again. */
function setFreight(page: ProductDetailController, freight: FreightDetailModel | undefined, error = '') {
  page.isCalculatingShipping = false
  page.freightDetail = freight
  page.freightError = error
  if (!freight) page.lastFreightRequest = undefined
  page.notifyListeners()
}

/** The hour of the express delivery has passed: what was promised holds no more. */
export async function refreshAfterCutOff(page: ProductDetailController) {
  const { lastFreightRequest: question } = page
  page.lastFreightRequest = undefined
  await loadPrice(page)
  if (question && !page.lastFreightRequest) await calculateShipping(page, question.zipCode)
}

function trackFreight(product: ProductDetailModel, quantity: number, freight: FreightDetailModel | undefined) {
  const way = (name: string, days: number | null | undefined, price: number | string) => ({
    'Forma de entrega': name,
    'Tempo de entrega': `Em até ${days ?? ''} dias úteis`,
    Valor: price,
  })
  const express = Data.genericConfig.habilitaEntregaZuno && product.expressDelivery && freight?.zunousDeliveryOption
  MixpanelManager.track('consult_shipping_product_page', {
    ...toMixpanelProductDetail(product),
    'CEP Consulta': freight?.zipCode,
    'Formas de entrega': [
      ...(express ? [way('Entrega Expressa', express.time, express.calculatedShippingValue || 'Grátis')] : []),
      way('Entrega Normal', freight?.time, freight?.freightValue ?? 'Grátis'),
      ...(freight?.establishmentsPickup ?? []).map(store => way(`Retira loja - ${store.name}`, store.time, 'Grátis')),
    ],
    Quantidade: quantity,
  })
}
