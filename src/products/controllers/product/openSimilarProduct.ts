/*
 * Leads from a similar product to its own page: the `SimilarProductModel` is converted to a card,
 * and `openProduct` receives it along with the id. The tracking variant adds the product's
 * analytics data as `tapData`, so choose it where the tap itself should be reported.
 */
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { openProduct } from '#/products/controllers/openProduct'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'

export const openSimilarProduct = (similar: SimilarProductModel) => openProduct(similar.id, { card: toProductCard(similar) })

export const trackAndOpenSimilarProduct = (similar: SimilarProductModel) =>
  openProduct(similar.id, {
    card: toProductCard(similar),
    tapData: toMixpanelProduct({
      code: similar.id,
      name: similar.name,
      brand: similar.brandName,
      category: similar.categoryName,
      subCategory: similar.subCategoryName,
      cashPrice: similar.value,
      termPrice: similar.price, // the total in instalments
      sector: null,
    }),
  })

/**
 * The card's `billetPrice` is `value`, the amount that `tapData` carries as `cashPrice`, so both
 * show the same price.
 */
const toProductCard = ({ id, name, image, value, stock, brandName }: SimilarProductModel) =>
  ProductCardModel.create({ code: id, name, image, billetPrice: value, inStock: stock >= 1, nameManufacturer: brandName })
