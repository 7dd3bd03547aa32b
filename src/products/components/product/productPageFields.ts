import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'

/** It is a rule of the store that promotions of more than 10 % end at midnight. */
const isDiscountEndingToday = (discountPercent: number) => discountPercent > 10

/** The data at the top of the product page. It comes from the tapped card until the product is loaded. */
export type ProductPageFields = ReturnType<typeof productToPageFields>

export function productToPageFields(product: ProductDetailModel) {
  const { title, reference, images, idSku, nameBrand, isInStock, freeShipping, expressDelivery, ppl } = product
  return {
    title,
    reference,
    images,
    idSku: String(idSku),
    nameBrand,
    freeShippingText: isInStock ? freeShipping : '',
    isExpress: expressDelivery && !freeShipping, // the page shows only one of the two labels
    // an outlet offer has its own end time, so don't show the countdown to midnight
    endsToday: isInStock && !ppl.isOutlet && isDiscountEndingToday(product.discountPromotion),
    unavailableText: getUnavailableText(product),
  }
}

function getUnavailableText({ isSoldOut, outOfLine }: ProductDetailModel) {
  if (!isSoldOut) return ''
  return outOfLine ? 'Que pena! Produto está fora de linha' : 'Que pena! Produto sem estoque'
}

export function cardToPageFields(card: ProductCardModel): ProductPageFields {
  const freeShipping = card.freteGratis ?? (card.bitFreteGratis ? 'FRETE GRÁTIS' : '') // some cards have only one of the two
  return {
    title: card.name,
    /** An invisible text that keeps the space for the reference number, which the card doesn't know. */
    reference: '00000000',
    images: [card.image],
    idSku: card.idSku ?? '',
    nameBrand: card.nameManufacturer,
    freeShippingText: card.inStock ? freeShipping : '',
    isExpress: card.expressDelivery && !card.bitFreteGratis && !freeShipping, // the page shows only one of the two labels
    endsToday: card.inStock && isDiscountEndingToday(Number(card.discount)), // discounts of more than 10 % end at midnight
    unavailableText: card.inStock ? '' : 'Que pena! Produto sem estoque',
  }
}
