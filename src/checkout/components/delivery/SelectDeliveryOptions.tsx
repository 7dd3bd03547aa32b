/*
 * Lists the ways to receive the order: a card for each delivery option, then one for picking up in
 * a store if there are any stores. The cards share one controller, which keeps the choice between
 * them. A closing remark about kits appears if a listed product needs it.
 */
import { Truck } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { SelectCardDelivery } from './SelectCardDelivery'
import { SelectCardEstablishmentsPickup } from './SelectCardEstablishmentsPickup'
import styles from './SelectDeliveryOptions.module.css'

export function SelectDeliveryOptions({ controller }: { controller: OrderSelectDeliveryController }) {
  const { resumeOrderModel, pickupEstablishments } = useCheckout()
  if (!resumeOrderModel) return null
  const { deliveryOptions, items } = resumeOrderModel
  const hasPickup = pickupEstablishments.length > 0
  // Flattens options, deliveries and items into one list. Two options that both deliver the same 3
  // products give 6 entries, which does no harm because the list is only searched.
  const deliveredItems = deliveryOptions.flatMap(option => option.deliveries.flatMap(delivery => delivery.items))
  // The order's own items count only if the pickup card is shown, since that card is what lists
  // them.
  const pickupItems = hasPickup ? items : []
  // One kit is enough for the footnote, which explains the asterisk in the note of `DeliveryItem`.
  // It doesn't depend on which card is open.
  const hasKit = [...deliveredItems, ...pickupItems].some(item => item.displaysShippingMessage)
  return (
    <>
      <h2 className={styles.title}>
        <Truck size={20} aria-hidden />
        Opções de Envio
      </h2>
      {deliveryOptions.map((option, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: options have no id
        <SelectCardDelivery key={index} option={option} optionNumber={index + 1} controller={controller} />
      ))}
      {hasPickup && <SelectCardEstablishmentsPickup controller={controller} />}
      {hasKit && (
        <p className={styles.kit}>
          * Obs.: Os itens do kit podem chegar em datas diferentes a depender da disponibilidade do produto em nosso centro de
          distribuição.
        </p>
      )}
    </>
  )
}
