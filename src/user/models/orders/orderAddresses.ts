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

/**
 * Returns the address of an order: the customer's own or that of a store. There are two if the customer bought in a store, took
 * some products along and gets the others delivered.
 */
export function getOrderAddresses(order: OrderDetailModel, isCompany: boolean): TitledAddress[] {
  const { address, deliveries } = order
  if (!address) return []
  const [first] = deliveries
  const isBoughtInStore = !!first?.isBoughtInStore
  const isDelivered = first?.isPickup === false
  const hasCompany = isCompany && (isDelivered || isBoughtInStore)
  const company = hasCompany ? { name: address.recipient, cnpj: address.cnpjMasked } : undefined

  if (isPartlyTakenAlong(deliveries)) {
    const sentHome = deliveries.find(({ isPickup }) => isPickup === false)!
    const takenAlong = deliveries.find(({ isPickup }) => isPickup)!
    const store = isDelivered || isBoughtInStore ? getStoreName(order) : undefined
    return [
      { title: deliveryTitle, address: sentHome.address },
      { title: getStoreTitle(order), company, store, address: takenAlong.address },
    ]
  }
  const shownAddress = isDelivered ? address : { ...address, complement: '' }
  if (isBoughtInStore) return [{ title: getStoreTitle(order), company, address: shownAddress }]
  if (first?.isPickup) return [{ title: 'ENDEREÇO PARA RETIRADA:', store: getStoreName(order), address: shownAddress }]
  return [{ title: deliveryTitle, company, address: shownAddress }]
}

function isPartlyTakenAlong(deliveries: OrderDelivery[]) {
  const boughtInStore = deliveries.filter(({ isBoughtInStore }) => isBoughtInStore)
  const isSomeTakenAlong = boughtInStore.some(({ isPickup }) => isPickup)
  const isSomeSentHome = boughtInStore.some(({ isPickup, isTransfer }) => isPickup === false && isTransfer)
  return isSomeTakenAlong && isSomeSentHome
}

const getStoreTitle = ({ sale }: OrderDetailModel) =>
  sale?.isByPhone ? 'PEDIDO EFETUADO EM NOSSO TELEVENDAS' : 'PEDIDO EFETUADO EM NOSSA LOJA:'

function getStoreName({ sale, deliveries }: OrderDetailModel) {
  if (sale?.isByPhone) return 'Canal de Venda: Televendas'
  return (sale?.isInStore ? sale.channel : deliveries[0]?.storeName) || undefined
}
