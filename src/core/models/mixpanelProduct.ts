interface Product {
  code: number
  name: string
  brand: string | null
  category: string | null
  subCategory: string | null
  /** The price if the customer pays by PIX or payment slip (boleto). */
  cashPrice: number
  /**
   * The store has defined which price each analytics event sends here. Usually it is the total of all instalments. It is a single
   * instalment if customers open a product from a product card or at the top of a personal shelf. Empty for search results.
   */
  termPrice: number | ''
  sku?: string | number | null
  seller?: string | null
  /** If the sector is missing, the event has no field for it. A missing `sku` or `seller` is sent as null. */
  sector?: string | null
}

export type MixpanelProduct = ReturnType<typeof toMixpanelProduct>

/** Describes a product for analytics. Nearly all events about products send these fields. */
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
