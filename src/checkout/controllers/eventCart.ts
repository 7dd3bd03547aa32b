/*
 * Sends analytics a snapshot of the whole cart together with the event that caused it. `eventCart`
 * reads the loaded totals from the checkout controller, and the helpers below turn delivery
 * options and products into the properties of the report. The Portuguese keys are sent as they
 * are, so renaming one starts a separate property in the reports.
 */
import type { DeliveriesResumeOrderModel } from '#/checkout/models/DeliveriesResumeOrderModel'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { CheckoutController } from './CheckoutController'

type CartEvent = 'view_cart' | 'update_cart' | 'removeFromCart' | 'consult_shipping_cart_page'

/** Tells analytics what the cart contains now. Does nothing before its totals are loaded. */
export function eventCart(checkout: CheckoutController, event: CartEvent, product?: ItensProductResumeOrderModel) {
  const resume = checkout.resumeOrderModel
  if (!resume) return
  // A removal event without a product is still sent, just without the two properties about the
  // removed product.
  const isRemoval = event === 'removeFromCart' && product
  const removedProduct = isRemoval
    ? { 'Codigo do produto removido': String(product.productId), 'Quantidade removida': product.quantity }
    : {}
  MixpanelManager.track(event, {
    'CEP buscado': checkout.zipCode,
    'Formas de entrega': [
      ...resume.deliveryOptions.map(toAnalyticsDelivery),
      ...resume.establishmentsPickup.map(store => ({
        'Forma de entrega': `Retira loja - ${store.name}`,
        Valor: 'Grátis',
        Entregas: [{ 'Tempo de entrega': `Em até ${store.time} dias úteis` }],
      })),
    ],
    'Quantidade maxima de parcelas': resume.maximumNumberOfInstallments,
    'Quantidade total': checkout.totalQuantity,
    Subtotal: resume.subTotalValueDeadline,
    'Valor total a prazo': resume.totalValueDeadline,
    'Valor total a vista': resume.totalValue,
    items: resume.items.map(item => ({ ...toAnalyticsProduct(item), Quantidade: item.quantity })),
    ...removedProduct,
  })
}

/**
 * A price above zero is sent as a number, anything else as text, so `Valor` has mixed types. The
 * title alone decides whether the delivery counts as split.
 */
function toAnalyticsDelivery({ titleOption, optionValue, deliveries }: DeliveryOptionsResumeOrderModel) {
  const isSplit = titleOption.includes('Fracionada')
  return {
    'Forma de entrega': titleOption,
    Valor: optionValue > 0 ? optionValue : 'Gratis',
    Entregas: deliveries.map(delivery => ({ 'Tempo de entrega': describeDelivery(delivery, { isSplit }) })),
  }
}

function describeDelivery(delivery: DeliveriesResumeOrderModel, { isSplit }: { isSplit: boolean }) {
  // The defaults keep the word "undefined" out of the text. If only the date is missing, the text
  // ends with a space.
  const { titleDelivery: title, deliveryForecast: forecast = '', deliveryDate: date = '' } = delivery
  if (isSplit) return `${title} ${forecast.toLowerCase()} ${date}` // "Entrega 1 chega até o dia 15 de maio"
  return `${forecast} ${date}` // "Chega até o dia 15 de maio"
}

/**
 * Leaves out the quantity, which `eventCart` adds for each item. The fallback for `seller` applies
 * only if the marketplace or its name is null or undefined, so an empty name is kept.
 */
export const toAnalyticsProduct = (item: ItensProductResumeOrderModel) =>
  toMixpanelProduct({
    code: item.productId,
    name: item.title,
    brand: item.brand,
    category: item.category,
    subCategory: item.subCategory,
    cashPrice: item.value,
    termPrice: item.sellingPrice,
    sku: item.idSku,
    seller: item.marketplace?.companyName ?? 'KVO', // the shop itself
    sector: item.sector,
  })
