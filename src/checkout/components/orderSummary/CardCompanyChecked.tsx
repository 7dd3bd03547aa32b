/*
 * Reviews the buying company's data and the chosen deliveries. The same card serves both delivery
 * and pickup: `pickupSelected` switches its icon, title and link text, while the link goes back to
 * the delivery step in both cases.
 */
import { FileText, Truck } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { goBackToDelivery } from '#/checkout/controllers/goBackToStep'
import type { UserModel } from '#/core/models/UserModel'
import { AddressLines } from '#/user/components/address/AddressLines'
import { ChosenDeliveries } from './ChosenDeliveries'
import styles from './orderSummary.module.css'
import { ReviewCard } from './ReviewCard'

/** Shows the company that buys, and its address. If the order is picked up in a store, the address is only for the invoice. */
export function CardCompanyChecked({ user: { mainCompany } }: { user: UserModel }) {
  // Read before the early return below, because React needs the same hooks at every render.
  const { pickupSelected } = useCheckout()
  if (!mainCompany) return null
  // The company has an address of its own, and the phone is taken from it. Without a phone, the
  // line ends after the CNPJ.
  const { corporateName, cnpjMasked, address } = mainCompany
  return (
    <ReviewCard
      icon={pickupSelected ? FileText : Truck}
      title={pickupSelected ? 'Detalhes da NF' : 'Detalhes da Entrega'}
      changeLabel={pickupSelected ? 'Alterar endereço da NF' : 'Alterar endereço de entrega'}
      onChange={goBackToDelivery}
    >
      <div className={styles.body}>
        <b>{corporateName}</b>
        <p>{[`CNPJ: ${cnpjMasked}`, address.phoneMasked].filter(Boolean).join(' - ')}</p>
        <AddressLines address={address} hasNeighborhood />
      </div>
      <ChosenDeliveries />
    </ReviewCard>
  )
}
