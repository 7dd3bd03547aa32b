import { queueRecord } from './telemetry'

interface EngagementProduct {
  id: string
  name: string
  image: string
  price: number
}

/** The customer-engagement service expects these two fields. `tax1` isn't a placeholder: every product has this value. */
const addTaxonomyAndCurrency = (product: EngagementProduct) => ({ ...product, taxonomy: ['tax1'], currency: 'BRL' })

const queueEvent = (event: string, data?: object) => queueRecord('engagement', { event, ...data })

let isCustomerIdentified = false

/** Tells the customer-engagement service what customers look at, put in the cart and buy. */
export const InsiderEvents = {
  identifyCustomer(code: number, email: string) {
    isCustomerIdentified = true
    queueEvent('identify', { code: String(code), email })
  },
  forgetCustomer() {
    isCustomerIdentified = false
    queueEvent('reset')
  },
  /** Saves by which channels the customer wants the store's messages. Does nothing if nobody is signed in. */
  setOptIn(email: boolean, push: boolean, sms: boolean) {
    if (!isCustomerIdentified) return
    for (const [channel, isWanted] of Object.entries({ push, sms, email }))
      queueEvent('setOptIn', { channel, value: String(isWanted) })
  },
  visitProduct: (image: string, name: string, id: string, price: number) =>
    queueEvent('visitProduct', { product: addTaxonomyAndCurrency({ id, name, image, price }) }),
  addProductInsiderToCart: (image: string, name: string, id: string, price: number) =>
    queueEvent('addToCart', { product: addTaxonomyAndCurrency({ id, name, image, price }) }),
  removeProductInsiderFromCart: (id: string) => queueEvent('removeFromCart', { id }),
  visitCart: (products: EngagementProduct[]) => queueEvent('visitCart', { products: products.map(addTaxonomyAndCurrency) }),
  clearCart: () => queueEvent('clearCart'),
  itemPurchased: (order: string, item: EngagementProduct) =>
    queueEvent('itemPurchased', { order, product: addTaxonomyAndCurrency(item) }),
  /** Reports the products of a placed order. Leaves out those whose data is incomplete. */
  buy(order: string, items: EngagementProduct[]) {
    const completeItems = items.filter(({ id, name, image, price }) => id && name && image && price > 0)
    for (const item of completeItems) {
      // only here does the service get the currency in lower case: keep it so, because the store's reports may rely on it
      const product = { ...addTaxonomyAndCurrency(item), currency: 'brl' }
      queueEvent('itemPurchased', { order, product })
    }
  },
}
