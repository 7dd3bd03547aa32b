import { tell } from './telemetry'

interface EngagementProduct {
  id: string
  name: string
  image: string
  price: number
}

const product = ({ id, name, image, price }: EngagementProduct) => ({
  id,
  name,
  image,
  price,
  taxonomy: ['tax1'],
  currency: 'BRL',
})

/** The customer-engagement service. */
export const InsiderEvents = {
  visitProduct: (image: string, name: string, id: string, price: number) =>
    tell('engagement', { event: 'visitProduct', product: product({ id, name, image, price }) }),
  addProductInsiderToCart: (image: string, name: string, id: string, price: number) =>
    tell('engagement', { event: 'addToCart', product: product({ id, name, image, price }) }),
  removeProductInsiderFromCart: (id: string) => tell('engagement', { event: 'removeFromCart', id }),
  visitCart: (products: EngagementProduct[]) => tell('engagement', { event: 'visitCart', products: products.map(product) }),
  clearCart: () => tell('engagement', { event: 'clearCart' }),
  itemPurchased: (order: string, item: EngagementProduct) =>
    tell('engagement', { event: 'itemPurchased', order, product: product(item) }),
}
