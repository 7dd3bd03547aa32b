import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { type Failure, faultOf } from '#/core/models/Found'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { fetchPrice } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'
import { factsOf } from './productReports'

/** How the chosen quantity gets to a postal code. The last question counts, and the same one is sent once. */
export async function calculateShipping(page: ProductDetailController, typed = page.freightQuestion?.zipCode ?? '') {
  const zipCode = typed.replace(/\D/g, '')
  const { product, quantity, freightQuestion: last } = page
  if (!product || (last?.zipCode === zipCode && last.quantity === quantity)) return
  const question = { zipCode, quantity }
  page.freightQuestion = question
  if (zipCode.length !== 8) return show(page, undefined, 'Digite os 8 números do CEP')

  page.isCalculatingShipping = true
  page.notifyListeners()
  scope.userController.setZipCodeShippingSimulator(zipCode)
  const { value: freight, failure } = await ProductRepository.calcFreightDetail(product.productId, quantity, zipCode)
  if (page.freightQuestion !== question) return
  show(page, freight, failure && wordsFor(failure))
  if (!failure || failure.reason === 'refused') report(product, quantity, freight)
}

function wordsFor(failure: Failure) {
  const failing = 'Não foi possível calcular o frete'
  return failure.reason === 'refused' ? `${failing} para este CEP` : faultOf(failure, failing)
}

/** Without an answer the same question may be asked again. */
function show(page: ProductDetailController, freight: FreightDetailModel | undefined, error = '') {
  page.isCalculatingShipping = false
  page.freightDetail = freight
  page.freightError = error
  if (!freight) page.freightQuestion = undefined
  page.notifyListeners()
}

/** The hour of the express delivery has passed: what was promised holds no more. */
export async function refreshAfterCutOff(page: ProductDetailController) {
  const { freightQuestion: question } = page
  page.freightQuestion = undefined
  await fetchPrice(page)
  if (question && !page.freightQuestion) await calculateShipping(page, question.zipCode)
}

function report(product: ProductDetailModel, quantity: number, freight: FreightDetailModel | undefined) {
  const way = (name: string, days: number | null | undefined, price: number | string) => ({
    'Forma de entrega': name,
    'Tempo de entrega': `Em até ${days ?? ''} dias úteis`,
    Valor: price,
  })
  const express = Data.genericConfig.habilitaEntregaZuno && product.expressDelivery && freight?.zunousDeliveryOption
  MixpanelManager.track('consult_shipping_product_page', {
    ...factsOf(product),
    'CEP Consulta': freight?.zipCode,
    'Formas de entrega': [
      ...(express ? [way('Entrega Expressa', express.time, express.calculatedShippingValue || 'Grátis')] : []),
      way('Entrega Normal', freight?.time, freight?.freightValue ?? 'Grátis'),
      ...(freight?.establishmentsPickup ?? []).map(store => way(`Retira loja - ${store.name}`, store.time, 'Grátis')),
    ],
    Quantidade: quantity,
  })
}
