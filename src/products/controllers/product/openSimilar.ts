import { ProductCardModel } from '#/core/models/ProductCardModel'
import { productFacts } from '#/core/models/productFacts'
import { openProduct } from '#/products/controllers/openProduct'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'

export const openSimilar = (similar: SimilarProductModel) => openProduct(similar.id, { card: cardOf(similar) })

export const reportAndOpenSimilar = (similar: SimilarProductModel) =>
  openProduct(similar.id, {
    card: cardOf(similar),
    facts: productFacts({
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

const cardOf = ({ id, name, image, value, stock, brandName }: SimilarProductModel) =>
  ProductCardModel.of({ code: id, name, image, billetPrice: value, inStock: stock >= 1, nameManufacturer: brandName })
