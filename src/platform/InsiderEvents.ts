import { queueRecord } from './telemetry'

interface EngagementProduct {
  id: string
  name: string
  image: string
  price: number
}

/** Adds what the engagement service requires for each product. All products have the same taxonomy. */
const toEngagementProduct = ({ id, name, image, price }: EngagementProduct) => ({
  id,
  name,
  image,
  price,
  taxonomy: ['tax1'],
  currency: 'BRL',
})

let isCustomerIdentified = false

/** Tells the customer-engagement service what customers look at, put in the cart and buy. */
export const InsiderEvents = {
  identify(code: number, email: string) {
    isCustomerIdentified = true
    queueRecord('engagement', { event: 'identify', code: String(code), email })
  },
  reset() {
    isCustomerIdentified = false
    queueRecord('engagement', { event: 'reset' })
  },
  /** Saves by which channels the customer wants the store's messages. Does nothing if nobody is signed in. */
  setOptIn(email: boolean, push: boolean, sms: boolean) {
    if (!isCustomerIdentified) return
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
  /** Reports each product of an order. Leaves out products without an id, a name, a picture or a price. */
  buy(order: string, items: EngagementProduct[]) {
    const completeItems = items.filter(({ id, name, image, price }) => id && name && image && price > 0)
    for (const item of completeItems) {
      // only this event has its currency in lower case
      const product = { ...toEngagementProduct(item), currency: 'brl' }
      queueRecord('engagement', { event: 'itemPurchased', order, product })
    }
  },
}
