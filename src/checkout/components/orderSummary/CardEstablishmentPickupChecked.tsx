/*
 * Reviews the store where the order is collected and when it will be ready, with a link back to
 * the delivery step.
 */
import { Store } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { goBackToDelivery } from '#/checkout/controllers/goBackToStep'
import { formatWorkingDays } from '#/core/functions/dates'
import { AddressLines } from '#/user/components/address/AddressLines'
import styles from './orderSummary.module.css'
import { ReviewCard } from './ReviewCard'

export function CardEstablishmentPickupChecked() {
  const { establishmentPickup: store, paymentType } = useCheckout()
  // No store means no pickup to review, so this card can be rendered for any order.
  if (!store) return null
  // With a billet, a note adds that the time given counts from the confirmation of the payment.
  return (
    <ReviewCard icon={Store} title="Detalhes da Retirada" changeLabel="Alterar endereço de retirada" onChange={goBackToDelivery}>
      <div className={styles.body}>
        <b>Retira - {store.name}</b>
        <AddressLines address={store} hasNeighborhood />
        <p>
          Disponível para retirada em <b>{formatWorkingDays(store.time)}</b>
        </p>
        {paymentType === 'B' && <p className={styles.note}>Após confirmação do pagamento</p>}
      </div>
    </ReviewCard>
  )
}
