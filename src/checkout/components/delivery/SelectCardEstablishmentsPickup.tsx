import { PenLine, Store } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { push } from '#/routes/stack'
import { DeliveryItems } from './DeliveryItems'
import { DeliveryOptionHeader } from './DeliveryOptionHeader'
import { PickupAddress, PickupTime } from './pickupStoreInfo'
import styles from './SelectCardEstablishmentsPickup.module.css'

/** The option to pick the order up in a store. It counts as chosen once the customer has selected a store. */
export function SelectCardEstablishmentsPickup({ controller }: { controller: OrderSelectDeliveryController }) {
  const { pickupEstablishments, establishmentPickup: store, resumeOrderModel } = useCheckout()
  const openPickupStores = () => {
    // A tapped radio button looks chosen at once. Draw the page again, because the pickup counts only once a store is chosen.
    controller.notifyListeners()
    void push('SelectWithdrawStorPage', { establishments: pickupEstablishments })
  }
  return (
    <ChoiceCard
      name="delivery"
      isChosen={!!store}
      onChoose={openPickupStores}
      head={<DeliveryOptionHeader title="Retira Loja" price={0} freeText="Retire Grátis" isChosen={!!store} />}
    >
      {store ? (
        <>
          <button type="button" className={styles.store} onClick={openPickupStores}>
            <span className={styles.name}>
              <Store size={20} aria-hidden />
              <b>{store.name}</b>
              <span className={styles.change}>
                <PenLine size={14} aria-hidden />
                Alterar local
              </span>
            </span>
            <PickupTime store={store} />
            <PickupAddress store={store} />
          </button>
          <DeliveryItems items={resumeOrderModel?.items ?? []} />
        </>
      ) : (
        <span>Encontre a melhor loja para você!</span>
      )}
    </ChoiceCard>
  )
}
