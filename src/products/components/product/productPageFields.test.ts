/*
 * Checks that a card never yields both the free-delivery text and the express label.
 */
import { expect, test } from 'vitest'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { cardToPageFields } from './productPageFields'

// In the last row the empty text wins over the default, because `??` replaces just null and
// undefined; the flag alone then turns off the express label.
test.each([
  ['no free delivery', {}, '', true],
  ['free delivery without a text', { bitFreteGratis: true }, 'FRETE GRÁTIS', false],
  ['only a text about free delivery', { freteGratis: 'FRETE GRÁTIS - Sul' }, 'FRETE GRÁTIS - Sul', false],
  ['free delivery and an empty text', { bitFreteGratis: true, freteGratis: '' }, '', false],
])('a card with %s has the right delivery labels', (_, fields, freeShippingText, isExpress) => {
  const card = ProductCardModel.create({ inStock: true, expressDelivery: true, ...fields })
  expect(cardToPageFields(card)).toMatchObject({ freeShippingText, isExpress })
})
