/** A guest's favourite as its row holds it: the prices are list, sale and cash price, joined by ";". */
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
