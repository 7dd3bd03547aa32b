/*
 * Shows the stores on a map and as a list of cards, which share one selection held by the
 * controller. A tap on a card calls `selectStore`, which notifies its listeners, and the next
 * render passes the new `selectedStore` to the map and marks the card. If the loaded list is
 * empty, a message replaces both.
 */
import { Store } from 'lucide-react'
import { useRef } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { StoreCard } from '#/stores/components/StoreCard'
import { StoresMap } from '#/stores/components/StoresMap'
import { StoresController } from '#/stores/controllers/StoresController'
import styles from './StoresPage.module.css'

/**
 * The selected card is found by `id`, because `selectStore` keeps a copy of the store and `===` on
 * the objects would fail after a tap.
 */
export function StoresPage() {
  const controller = useController(() => new StoresController())
  // The map gets the ref instead of the element, because the list does not exist yet when the map
  // first renders.
  const cards = useRef<HTMLUListElement>(null)
  return (
    <>
      <TopBar title="Nossas Lojas" />
      <main data-is-wide className={styles.page}>
        <AsyncContent loader={controller} skeleton={<Skeleton height="80dvh" radius={0} />}>
          {stores =>
            stores.length ? (
              <>
                <StoresMap stores={stores} selectedStore={controller.selectedStore} overlay={cards} />
                <ul ref={cards} className={styles.cards} aria-label="Lojas">
                  {stores.map(store => (
                    <li key={store.id}>
                      <StoreCard
                        store={store}
                        isSelected={store.id === controller.selectedStore?.id}
                        onSelect={() => controller.selectStore(store)}
                      />
                    </li>
                  ))}
                </ul>
              </>
            ) : (
              <EmptyPage icon={<Store size={64} />} title="Nenhuma lista cadastrada" />
            )
          }
        </AsyncContent>
      </main>
    </>
  )
}
