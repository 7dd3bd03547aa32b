/** The kind of page that lists a product. It decides how the product is parsed, and which prices and buttons its card has. */
export type From = 'search' | 'subcategory' | 'seller' | 'sector' | 'seeMore'
