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

let hasUser = false

/** The customer-engagement service. */
export const InsiderEvents = {
  identify(code: number, email: string) {
    hasUser = true
    tell('engagement', { event: 'identify', code: String(code), email })
  },
  reset() {
    hasUser = false
    tell('engagement', { event: 'reset' })
  },
  /** What the customer in hand wants to hear from the store; nothing without one. */
  setOptIn(email: boolean, push: boolean, sms: boolean) {
    if (!hasUser) return
    for (const [channel, isWanted] of Object.entries({ push, sms, email }))
      tell('engagement', { event: 'setOptIn', channel, value: String(isWanted) })
  },
  visitProduct: (image: string, name: string, id: string, price: number) =>
    tell('engagement', { event: 'visitProduct', product: product({ id, name, image, price }) }),
  addProductInsiderToCart: (image: string, name: string, id: string, price: number) =>
    tell('engagement', { event: 'addToCart', product: product({ id, name, image, price }) }),
  removeProductInsiderFromCart: (id: string) => tell('engagement', { event: 'removeFromCart', id }),
  visitCart: (products: EngagementProduct[]) => tell('engagement', { event: 'visitCart', products: products.map(product) }),
  clearCart: () => tell('engagement', { event: 'clearCart' }),
  itemPurchased: (order: string, item: EngagementProduct) =>
    tell('engagement', { event: 'itemPurchased', order, product: product(item) }),
  /** Every item of an order; one that lacks something is left out. */
  buy(order: string, items: EngagementProduct[]) {
    for (const item of items) {
      const { id, name, image, price } = item
      if (id && name && image && price > 0)
        tell('engagement', { event: 'itemPurchased', order, product: { ...product(item), currency: 'brl' } })
    }
  },
}
