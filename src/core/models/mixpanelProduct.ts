interface Product {
  code: number
  name: string
  brand: string | null
  category: string | null
  subCategory: string | null
  /** By PIX or billet. */
  cashPrice: number
  /** In instalments. */
  termPrice: number | ''
  sku?: string | number | null
  seller?: string | null
  /** Left out of the record when it isn't given. */
  sector?: string | null
}

export type MixpanelProduct = ReturnType<typeof toMixpanelProduct>

/** What product analytics is told of a product, whatever becomes of it. */
export const toMixpanelProduct = (product: Product) => ({
  'Categoria do produto': product.category,
  'Codigo do produto': String(product.code),
  'Marca do produto': product.brand,
  'Nome do produto': product.name,
  'Preço a prazo': product.termPrice,
  'Preço a vista': product.cashPrice,
  'SKU do Produto': product.sku ?? null,
  Seller: product.seller ?? null,
  'Setor do produto': product.sector,
  'Sub-categoria do produto': product.subCategory,
})
