/*
 * Lets the customer pick one of the pickup stores passed in and hands the choice to the delivery
 * controller. A tap on a card only changes local state; the controller learns of the store when
 * the customer presses the confirm button, which also closes the page. Leaving in another way
 * therefore drops the choice.
 */
import { MapPin, PackageCheck, Store } from 'lucide-react'
import { useState } from 'react'
import { PickupAddress, PickupTime } from '#/checkout/components/delivery/pickupStoreInfo'
import { selectPickupStore } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { TopBar } from '#/core/components/TopBar'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import styles from './SelectWithdrawStorPage.module.css'

export function SelectWithdrawStorPage({ establishments }: { establishments: EstablishmentsPickupModel[] }) {
  const page = usePageId()
  // Undefined until the first tap, so no card is marked and the confirm button gets no handler.
  // Afterwards it holds the very object from `establishments`, because the cards compare by
  // identity: a copy with the same id would mark no card.
  const [selectedStore, setSelectedStore] = useState<EstablishmentsPickupModel>()
  // Hands the store over, then closes this page by the id from usePageId. That id is read during
  // the render, since a hook can't run inside a click handler.
  const selectStoreAndClose = (store: EstablishmentsPickupModel) => {
    selectPickupStore(store)
    closePage(page)
  }
  return (
    <>
      <TopBar title="Lojas Disponíveis para Retirada" isTitleLeading />
      <main className="cards">
        <header className={styles.head}>
          <MapPin size={28} aria-hidden />
          <h2>Selecione uma de nossas lojas!</h2>
          <p>Exibindo lojas mais próximas baseadas no seu endereço que possuem o produto para retirada.</p>
        </header>
        {establishments.map((store, index) => (
          <ChoiceCard
            key={store.id ?? index}
            name="store"
            isChosen={store === selectedStore}
            onChoose={() => setSelectedStore(store)}
          >
            <b className={styles.name} data-is-marked={store === selectedStore}>
              <Store size={20} aria-hidden />
              {store.name}
            </b>
            <PickupTime store={store} />
            <PickupAddress store={store} />
            <span className={styles.badge} data-is-near={store.isCloseEstablishment}>
              {store.isCloseEstablishment ? <MapPin size={14} aria-hidden /> : <PackageCheck size={14} aria-hidden />}
              {store.isCloseEstablishment ? 'Perto de você' : 'Disponível para retirada'}
            </span>
          </ChoiceCard>
        ))}
      </main>
      <DefaultBottomContainerPay>
        <DefaultButtonBuy
          text="Confirmar local"
          icon={Store}
          onPressed={selectedStore && (() => selectStoreAndClose(selectedStore))}
        />
      </DefaultBottomContainerPay>
    </>
  )
}
