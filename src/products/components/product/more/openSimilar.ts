/*
 * Opens the page of a similar product, either directly or after reporting the tap to Mixpanel.
 */
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { push } from '#/routes/stack'

/** Its page begins with what is known of it here. */
export function openSimilar({ id, name, image, value, stock, brandName }: SimilarProductModel) {
  // The page can show this card while the product loads. `value`, reported below as the cash
  // price, becomes `billetPrice`; a stock of 1 counts as available, 0 doesn't.
  const card = ProductCardModel.of({
    code: id,
    name,
    image,
    billetPrice: value,
    inStock: stock >= 1,
    nameManufacturer: brandName,
  })
  // Without an id, or with 0, no page is opened.
  if (id) void push('ProductDetailPage', { productId: id, card })
}

export function reportAndOpenSimilar(similar: SimilarProductModel) {
  MixpanelManager.track('ProductClick', {
    'Categoria do produto': similar.categoryName,
    'Marca do produto': similar.brandName,
    'Nome do produto': similar.name,
    'Preço a prazo': similar.price,
    'Preço a vista': similar.value,
    'Sub-categoria do produto': similar.subCategoryName,
    'Codigo do produto': String(similar.id),
    'SKU do Produto': null,
    Seller: null,
    'Setor do produto': null,
  })
  openSimilar(similar)
}
