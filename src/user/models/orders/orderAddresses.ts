import type { OrderDeliveryAddress } from './OrderDeliveryAddress'
import type { OrderDetailModel } from './OrderDetailModel'

interface Place {
  title: string
  address: OrderDeliveryAddress
  /** The company that the order is for. */
  company?: { name: string; cnpj: string }
  store?: string
}

/** Where an order goes: home or to a store, or, when a part was taken along from the store, both. */
export function getOrderAddresses(order: OrderDetailModel, isCompany: boolean): Place[] {
  const { address, deliveries, sale } = order
  if (!address) return []
  const [first] = deliveries
  const isBoughtInStore = !!first?.isBoughtInStore
  const isDelivered = first?.isPickup === false
  const isPickup = first?.isPickup === true && !isBoughtInStore
  const storeTitle = sale?.isByPhone ? 'PEDIDO EFETUADO EM NOSSO TELEVENDAS' : 'PEDIDO EFETUADO EM NOSSA LOJA:'
  const storeName = getStoreName(order)
  const company =
    isCompany && (isDelivered || isBoughtInStore) ? { name: address.recipient, cnpj: address.cnpjMasked } : undefined

  const sold = deliveries.filter(delivery => delivery.isBoughtInStore)
  const isTakenAlong = sold.some(({ isPickup }) => isPickup)
  const isSentHome = sold.some(({ isPickup, isTransfer }) => isPickup === false && isTransfer)
  if (isTakenAlong && isSentHome) {
    const findAddress = (isPickup: boolean) => deliveries.find(each => each.isPickup === isPickup)!.address
    return [
      { title: 'ENDEREÇO PARA ENTREGA:', address: findAddress(false) },
      { title: storeTitle, company, store: isDelivered || isBoughtInStore ? storeName : undefined, address: findAddress(true) },
    ]
  }
  const title = isPickup ? 'ENDEREÇO PARA RETIRADA:' : isBoughtInStore ? storeTitle : 'ENDEREÇO PARA ENTREGA:'
  return [
    {
      ...{ title, company, store: isPickup ? storeName : undefined },
      address: isDelivered ? address : { ...address, complement: '' },
    },
  ]
}

function getStoreName({ sale, deliveries }: OrderDetailModel) {
  if (sale?.isByPhone) return 'Canal de Venda: Televendas'
  return (sale?.isInStore ? sale.channel : deliveries[0]?.storeName) || undefined
}
