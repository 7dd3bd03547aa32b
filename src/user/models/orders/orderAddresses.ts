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

/** Returns the order's address, or two if the customer got some products in a store and gets the others delivered. */
export function getOrderAddresses(order: OrderDetailModel, isCompany: boolean): TitledAddress[] {
  const { address, deliveries } = order
  if (!address) return []
  const company = isCompany ? { name: address.recipient, cnpj: address.cnpjMasked } : undefined
  const details = { company, store: getStoreOrSalesChannel(order) }
  if (isSplitBetweenStoreAndHome(deliveries)) return getHomeAndStoreAddresses(order, details)
  return [getTitledAddress(order, address, details)]
}

function isSplitBetweenStoreAndHome(deliveries: OrderDelivery[]) {
  const boughtInStore = deliveries.filter(({ isBoughtInStore }) => isBoughtInStore)
  const isSomeHandedOver = boughtInStore.some(({ isPickup }) => isPickup)
  // if a store sends products home, the service says that they are no pickup and adds transfer info
  const isSomeSentHome = boughtInStore.some(({ isPickup, hasTransferInfo }) => isPickup === false && hasTransferInfo)
  return isSomeHandedOver && isSomeSentHome
}

type Details = Pick<TitledAddress, 'company' | 'store'>

function getHomeAndStoreAddresses(order: OrderDetailModel, details: Details): TitledAddress[] {
  const { deliveries } = order
  const [firstDelivery] = deliveries
  // `details` describe the first delivery. They are hidden if that is a pickup that was ordered in the app or on the site.
  const showsDetails = firstDelivery?.isBoughtInStore || firstDelivery?.isPickup === false
  // both exist, because the caller has checked `isSplitBetweenStoreAndHome`
  const sentHome = deliveries.find(({ isPickup }) => isPickup === false)!
  const handedOver = deliveries.find(({ isPickup }) => isPickup)!
  return [
    { title: deliveryTitle, address: sentHome.address },
    { title: getStoreTitle(order), ...(showsDetails ? details : {}), address: handedOver.address },
  ]
}

function getTitledAddress(order: OrderDetailModel, address: OrderDeliveryAddress, { company, store }: Details): TitledAddress {
  const [delivery] = order.deliveries
  const isSentHome = delivery?.isPickup === false
  // the complement, such as the number of a flat, matters only if the order goes to the customer's home
  const shownAddress = isSentHome ? address : { ...address, complement: '' }
  if (delivery?.isBoughtInStore) return { title: getStoreTitle(order), company, address: shownAddress }
  if (isSentHome) return { title: deliveryTitle, company, address: shownAddress }
  if (delivery?.isPickup) return { title: 'ENDEREÇO PARA RETIRADA:', store, address: shownAddress }
  // `isPickup` is null if the service doesn't say: show the order as a delivery
  return { title: deliveryTitle, address: shownAddress }
}

const getStoreTitle = ({ sale }: OrderDetailModel) =>
  sale?.isByPhone ? 'PEDIDO EFETUADO EM NOSSO TELEVENDAS' : 'PEDIDO EFETUADO EM NOSSA LOJA:'

function getStoreOrSalesChannel({ sale, deliveries }: OrderDetailModel) {
  if (sale?.isByPhone) return 'Canal de Venda: Televendas'
  // for a sale in a store, the service sends the store's name as the channel
  if (sale?.isBySalesperson) return sale.channel
  // for an order from the app or the site, the store where the customer picks it up
  return deliveries[0]?.storeName
}
