/** The kind of page that lists a product. It decides how the product is parsed and which card shows it. */
export type From = 'search' | 'subcategory' | 'seller' | 'sector' | 'seeMore'
