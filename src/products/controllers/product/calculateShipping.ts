import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { NoConnection } from '#/core/repository/http'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import * as ProductRepository from '#/products/repository/ProductRepository'
import type { ProductDetailController } from './ProductDetailController'
import { factsOf } from './productReports'

/** How the chosen quantity gets to the typed postal code. Asking twice for the same sends nothing, unless the answer is out of date. */
export async function calculateShipping(page: ProductDetailController, { isOutdated = false } = {}) {
  const zipCode = page.zipCode.value.replace(/\D/g, '')
  const { product, quantity, freightDetail } = page
  if (!product || page.isCalculatingShipping) return
  if (zipCode.length !== 8) return show(page, undefined, 'Digite os 8 números do CEP')
  const isSame = freightDetail?.zipCode.replace('-', '') === zipCode && freightDetail.quantity === quantity
  if (isSame && !isOutdated) return

  await page.during('isCalculatingShipping', async () => {
    scope.checkoutController.setZipCodeShippingSimulator(zipCode)
    try {
      const found = await ProductRepository.calcFreightDetail(product.productId, quantity, zipCode)
      show(page, found, found ? '' : 'Não foi possível calcular o frete para este CEP')
      report(product, quantity, found)
    } catch (error) {
      show(page, undefined, error instanceof NoConnection ? error.message : 'Não foi possível calcular o frete')
    }
  })
}

function show(page: ProductDetailController, freight: FreightDetailModel | undefined, error: string) {
  page.freightDetail = freight
  page.freightError = error
  page.notifyListeners()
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
