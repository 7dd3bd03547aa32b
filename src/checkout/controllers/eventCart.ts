import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { CheckoutController } from './CheckoutController'

type CartEvent = 'view_cart' | 'update_cart' | 'removeFromCart' | 'consult_shipping_cart_page'

/** Tells product analytics what the cart looks like now. */
export function eventCart(checkout: CheckoutController, event: CartEvent, product?: ItensProductResumeOrderModel) {
  const resume = checkout.resumeOrderModel
  if (!resume) return
  MixpanelManager.track(event, {
    'CEP buscado': checkout.zipCode,
    'Formas de entrega': [
      ...resume.deliveryOptions.map(deliveryOption),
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
    items: resume.items.map(productOf),
    ...(event === 'removeFromCart' && product
      ? { 'Codigo do produto removido': String(product.productId), 'Quantidade removida': product.quantity }
      : {}),
  })
}

function deliveryOption({ titleOption, optionValue, deliveries }: DeliveryOptionsResumeOrderModel) {
  const isSplit = titleOption.includes('Fracionada')
  return {
    'Forma de entrega': titleOption,
    Valor: optionValue > 0 ? optionValue : 'Gratis',
    Entregas: deliveries.map(({ titleDelivery, deliveryForecast, deliveryDate }) => {
      const forecast = deliveryForecast ?? ''
      return { 'Tempo de entrega': `${isSplit ? `${titleDelivery} ${forecast.toLowerCase()}` : forecast} ${deliveryDate ?? ''}` }
    }),
  }
}

const productOf = (item: ItensProductResumeOrderModel) => ({
  'Categoria do produto': item.category,
  'Codigo do produto': String(item.productId),
  'Marca do produto': item.brand,
  'Nome do produto': item.title,
  'Preço a prazo': item.sellingPrice,
  'Preço a vista': item.value,
  Quantidade: item.quantity,
  'SKU do Produto': item.idSku,
  Seller: item.marketplace?.companyName ?? 'KVO',
  'Setor do produto': item.sector,
  'Sub-categoria do produto': item.subCategory,
})
