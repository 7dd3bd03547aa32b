/** A guest's favourite in the database. `favorite` contains the list price, sale price and cash price: "199.9;180.0;171.0". */
export interface LoginModelFavorite {
  productId: string
  favorite: string
}

export const LoginModelFavorite = {
  of: (productId: number, listPrice: number, salePrice: number, cashPrice: number): LoginModelFavorite => ({
    productId: String(productId),
    favorite: [listPrice, salePrice, cashPrice].map(formatPrice).join(';'),
  }),
}

const formatPrice = (price: number) => (Number.isInteger(price) ? price.toFixed(1) : String(price))
