/*
 * Reviews where an order is delivered, with the address, the recipient and the chosen deliveries,
 * and leads back to the delivery step to change them.
 */
import { Truck } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { goBackToDelivery } from '#/checkout/controllers/goBackToStep'
import type { UserModel } from '#/core/models/UserModel'
import { AddressLines } from '#/user/components/address/AddressLines'
import { ChosenDeliveries } from './ChosenDeliveries'
import styles from './orderSummary.module.css'
import { ReviewCard } from './ReviewCard'

/** Shows the address to which a person's order goes. For companies, there is `CardCompanyChecked`. */
export function CardAddressChecked({ user: { mainAddress } }: { user: UserModel }) {
  // The hook stands first in the condition so that it runs at every render, as React requires;
  // after `||` it could be skipped. Below, a missing recipient or phone is dropped together with
  // its dash.
  if (useCheckout().pickupSelected || !mainAddress) return null
  return (
    <ReviewCard icon={Truck} title="Detalhes da Entrega" changeLabel="Alterar endereço de entrega" onChange={goBackToDelivery}>
      <div className={styles.body}>
        <AddressLines address={mainAddress} hasNeighborhood />
        <p>{[mainAddress.recipientShort, mainAddress.phoneMasked].filter(Boolean).join(' - ')}</p>
      </div>
      <ChosenDeliveries />
    </ReviewCard>
  )
}
