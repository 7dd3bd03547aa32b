import type { OrderDelivery } from './OrderDelivery'
import type { OrderDeliveryAddress } from './OrderDeliveryAddress'
import type { OrderDetailModel } from './OrderDetailModel'

/** The company that an order is for. Undefined if it is for a person. */
type Company = { name: string; cnpj: string } | undefined

interface TitledAddress {
  title: string
  address: OrderDeliveryAddress
  company?: Company
  store?: string
}

const deliveryTitle = 'ENDEREÇO PARA ENTREGA:'

/** Returns the order's address, or two if the customer got some products in a store and gets the others delivered. */
export function getOrderAddresses(order: OrderDetailModel, isCompany: boolean): TitledAddress[] {
  const { address, deliveries } = order
  if (!address) return []
  const company = isCompany ? { name: address.recipient, cnpj: address.cnpjMasked } : undefined
  if (isSplitBetweenStoreAndHome(deliveries)) return getHomeAndStoreAddresses(order, company)
  return [getSingleAddress(order, address, company)]
}

function isSplitBetweenStoreAndHome(deliveries: OrderDelivery[]) {
  const boughtInStore = deliveries.filter(({ isBoughtInStore }) => isBoughtInStore)
  const isSomePickedUp = boughtInStore.some(({ isPickup }) => isPickup)
  // only deliveries with transfer info count: the service adds it if the store sends the products to the customer's home
  const isSomeSentHome = boughtInStore.some(({ isSentHome, hasTransferInfo }) => isSentHome && hasTransferInfo)
  return isSomePickedUp && isSomeSentHome
}

function getHomeAndStoreAddresses(order: OrderDetailModel, company: Company): TitledAddress[] {
  const { deliveries } = order
  // both exist, because the caller has checked `isSplitBetweenStoreAndHome`
  const sentHome = deliveries.find(({ isSentHome }) => isSentHome)!
  const pickedUp = deliveries.find(({ isPickup }) => isPickup)!
  // hide these details if the first delivery is a pickup that was ordered in the app or on the site
  const [firstDelivery] = deliveries
  const areDetailsShown = firstDelivery?.isBoughtInStore || firstDelivery?.isSentHome
  const details = areDetailsShown ? { company, store: getStoreText(order) } : {}
  return [
    { title: deliveryTitle, address: sentHome.address },
    { title: getStoreTitle(order), ...details, address: pickedUp.address },
  ]
}

function getSingleAddress(order: OrderDetailModel, address: OrderDeliveryAddress, company: Company): TitledAddress {
  const isSentHome = order.deliveries[0]?.isSentHome
  // the complement, such as the number of a flat, matters only if the order goes to the customer's home
  const shownAddress = isSentHome ? address : { ...address, complement: '' }
  return { ...getTitleAndDetails(order, company), address: shownAddress }
}

function getTitleAndDetails(order: OrderDetailModel, company: Company) {
  const [delivery] = order.deliveries
  if (delivery?.isBoughtInStore) return { title: getStoreTitle(order), company }
  if (delivery?.isPickup) return { title: 'ENDEREÇO PARA RETIRADA:', store: getStoreText(order) }
  if (delivery?.isSentHome) return { title: deliveryTitle, company }
  return { title: deliveryTitle } // the service doesn't say whether this is a pickup
}

const getStoreTitle = ({ sale }: OrderDetailModel) =>
  sale?.isByPhone ? 'PEDIDO EFETUADO EM NOSSO TELEVENDAS' : 'PEDIDO EFETUADO EM NOSSA LOJA:'

function getStoreText({ sale, deliveries }: OrderDetailModel) {
  if (sale?.isByPhone) return 'Canal de Venda: Televendas'
  if (sale?.isBySalesperson) return sale.channelName
  return deliveries[0]?.storeName // the store where the customer picks up an order from the app or the site
}
