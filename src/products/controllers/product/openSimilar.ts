/*
 * Opens the page of a similar product, passing `openProduct` a card made from the data already at
 * hand. Both exports share `toProductCard`; the tracking one also passes `mixpanelProduct`, in
 * which `value` is the cash price and `price` the term price.
 */
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { openProduct } from '#/products/controllers/openProduct'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'

export const openSimilar = (similar: SimilarProductModel) => openProduct(similar.id, { card: toProductCard(similar) })

export const trackAndOpenSimilar = (similar: SimilarProductModel) =>
  openProduct(similar.id, {
    card: toProductCard(similar),
    mixpanelProduct: toMixpanelProduct({
      code: similar.id,
      name: similar.name,
      brand: similar.brandName,
      category: similar.categoryName,
      subCategory: similar.subCategoryName,
      cashPrice: similar.value,
      termPrice: similar.price,
      sector: null,
    }),
  })

/**
 * `stock` is reduced to a yes or no: 1 gives `inStock` true, 0 gives false.
 */
const toProductCard = ({ id, name, image, value, stock, brandName }: SimilarProductModel) =>
  ProductCardModel.of({ code: id, name, image, billetPrice: value, inStock: stock >= 1, nameManufacturer: brandName })
