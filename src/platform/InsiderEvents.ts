import { queueRecord } from './telemetry'

interface EngagementProduct {
  id: string
  name: string
  image: string
  price: number
}

const toEngagementProduct = ({ id, name, image, price }: EngagementProduct) => ({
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
    queueRecord('engagement', { event: 'identify', code: String(code), email })
  },
  reset() {
    hasUser = false
    queueRecord('engagement', { event: 'reset' })
  },
  /** What the customer in hand wants to hear from the store; nothing without one. */
  setOptIn(email: boolean, push: boolean, sms: boolean) {
    if (!hasUser) return
    for (const [channel, isWanted] of Object.entries({ push, sms, email }))
      queueRecord('engagement', { event: 'setOptIn', channel, value: String(isWanted) })
  },
  visitProduct: (image: string, name: string, id: string, price: number) =>
    queueRecord('engagement', { event: 'visitProduct', product: toEngagementProduct({ id, name, image, price }) }),
  addProductInsiderToCart: (image: string, name: string, id: string, price: number) =>
    queueRecord('engagement', { event: 'addToCart', product: toEngagementProduct({ id, name, image, price }) }),
  removeProductInsiderFromCart: (id: string) => queueRecord('engagement', { event: 'removeFromCart', id }),
  visitCart: (products: EngagementProduct[]) =>
    queueRecord('engagement', { event: 'visitCart', products: products.map(toEngagementProduct) }),
  clearCart: () => queueRecord('engagement', { event: 'clearCart' }),
  itemPurchased: (order: string, item: EngagementProduct) =>
    queueRecord('engagement', { event: 'itemPurchased', order, product: toEngagementProduct(item) }),
  /** Every item of an order; one that lacks something is left out. */
  buy(order: string, items: EngagementProduct[]) {
    for (const item of items) {
      const { id, name, image, price } = item
      if (id && name && image && price > 0)
        queueRecord('engagement', { event: 'itemPurchased', order, product: { ...toEngagementProduct(item), currency: 'brl' } })
    }
  },
}
