/*
 * Translates a product of the home into the model that product cards draw, renaming fields and
 * deriving the stock flag from the quantity.
 */
import { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductHomeModel } from './ProductHomeModel'

/**
 * Discount and old price become strings, so 28 turns into "28" and a missing old price read as 0
 * into "0", which isn't an empty string.
 */
export const toProductCardModel = (product: ProductHomeModel) =>
  ProductCardModel.create({
    code: product.codProduto,
    name: product.name,
    image: product.image,
    billetPrice: product.billetPrice,
    preco: product.preco,
    installmentPaymentValue: product.installmentPaymentValue,
    installmentPaymentQuantity: product.installmentPaymentQuantity,
    // the page behind "Veja mais" shows this field instead of `installmentPaymentValue`
    installmentValue: product.installmentPaymentValue,
    inStock: product.estoque > 0,
    bitFreteGratis: product.bitFreteGratis,
    expressDelivery: product.entregaZuno,
    discount: String(product.descontoPromocao),
    oldPrice: String(product.precoDe),
    isPma: product.bitPMA,
  })
