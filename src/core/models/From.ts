/** Where a list of products comes from. It decides how they are parsed and which card shows them. */
export type From = 'search' | 'subcategory' | 'seller' | 'sector' | 'seeMore'
