/** Where a list of products comes from: it decides how they are read and which card shows them. */
export type From = 'search' | 'subcategory' | 'seller' | 'sector' | 'seeMore'
