import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'

/** What the top of the page shows: first of the card that was tapped, then of the product itself. */
export type ProductSummary = ReturnType<typeof summarizeProduct>

export function summarizeProduct(product: ProductDetailModel) {
  const { title, reference, images, idSku, nameBrand, freeShipping, expressDelivery, discountPromotion, ppl } = product
  const isInStock = product.stock >= 1
  const isSoldOut = product.stock <= 0
  return {
    title,
    reference,
    images,
    idSku: String(idSku),
    nameBrand,
    freeShipping: isInStock ? freeShipping : '',
    isExpress: expressDelivery && !freeShipping,
    endsToday: isInStock && discountPromotion > 10 && !ppl.isOutlet,
    /** Why it can't be bought. */
    unavailableText: isSoldOut ? `Que pena! Produto ${product.outOfLine ? 'está fora de linha' : 'sem estoque'}` : '',
  }
}

export function summarizeCard(card: ProductCardModel): ProductSummary {
  const isFree = card.bitFreteGratis || !!card.freteGratis
  return {
    title: card.name,
    /** Unknown: as wide as most are. */
    reference: '00000000',
    images: [card.image],
    idSku: card.idSku ?? '',
    nameBrand: card.nameManufacturer,
    freeShipping: card.inStock && isFree ? (card.freteGratis ?? 'FRETE GRÁTIS') : '',
    isExpress: card.expressDelivery && !isFree,
    endsToday: card.inStock && Number(card.discount) > 10,
    unavailableText: card.inStock ? '' : 'Que pena! Produto sem estoque',
  }
}
