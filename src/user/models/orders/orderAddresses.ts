import type { OrderDelivery } from './OrderDelivery'
import type { OrderDeliveryAddress } from './OrderDeliveryAddress'
import type { OrderDetailModel } from './OrderDetailModel'

interface TitledAddress {
  title: string
  address: OrderDeliveryAddress
  /** The company that the order is for. */
  company?: { name: string; cnpj: string }
  store?: string
}

const deliveryTitle = 'ENDEREÇO PARA ENTREGA:'

/** Returns the order's address, or two if the customer took some products along from a store and gets the others delivered. */
export function getOrderAddresses(order: OrderDetailModel, isCompany: boolean): TitledAddress[] {
  const { address, deliveries } = order
  if (!address) return []
  const [firstDelivery] = deliveries
  const isBoughtInStore = !!firstDelivery?.isBoughtInStore
  const isSentHome = firstDelivery?.isPickup === false
  const company = isCompany ? { name: address.recipient, cnpj: address.cnpjMasked } : undefined
  const store = getStoreOrSalesChannel(order)
  if (isPartlyTakenAlong(deliveries)) {
    const showsDetails = isSentHome || isBoughtInStore
    return getHomeAndStoreAddresses(order, showsDetails ? { company, store } : {})
  }

  // the complement, such as the number of a flat, is shown only for a delivery to the customer's home
  const shownAddress = isSentHome ? address : { ...address, complement: '' }
  if (isBoughtInStore) return [{ title: getStoreTitle(order), company, address: shownAddress }]
  if (isSentHome) return [{ title: deliveryTitle, company, address: shownAddress }]
  if (firstDelivery?.isPickup) return [{ title: 'ENDEREÇO PARA RETIRADA:', store, address: shownAddress }]
  // the service doesn't say whether the customer picks the order up, so show it as a delivery
  return [{ title: deliveryTitle, address: shownAddress }]
}

function getHomeAndStoreAddresses(order: OrderDetailModel, details: Pick<TitledAddress, 'company' | 'store'>): TitledAddress[] {
  // both exist, because the caller has checked `isPartlyTakenAlong`
  const sentHome = order.deliveries.find(({ isPickup }) => isPickup === false)!
  const takenAlong = order.deliveries.find(({ isPickup }) => isPickup)!
  return [
    { title: deliveryTitle, address: sentHome.address },
    { title: getStoreTitle(order), ...details, address: takenAlong.address },
  ]
}

function isPartlyTakenAlong(deliveries: OrderDelivery[]) {
  const boughtInStore = deliveries.filter(({ isBoughtInStore }) => isBoughtInStore)
  const isSomeTakenAlong = boughtInStore.some(({ isPickup }) => isPickup)
  const isSomeSentHome = boughtInStore.some(({ isPickup, hasTransferInfo }) => isPickup === false && hasTransferInfo)
  return isSomeTakenAlong && isSomeSentHome
}

const getStoreTitle = ({ sale }: OrderDetailModel) =>
  sale?.isByPhone ? 'PEDIDO EFETUADO EM NOSSO TELEVENDAS' : 'PEDIDO EFETUADO EM NOSSA LOJA:'

/** Returns a line for the customer: where the order was placed or, for an order from the app or the site, the pickup store. */
function getStoreOrSalesChannel({ sale, deliveries }: OrderDetailModel) {
  if (sale?.isByPhone) return 'Canal de Venda: Televendas'
  // for a sale in a store, the service sends the store's name as the channel
  if (sale?.isInStore) return sale.channel
  return deliveries[0]?.storeName
}
