import { useController } from '#/core/ChangeNotifier'
import { ListRow } from '#/core/components/ListRow'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { usePageId } from '#/routes/PageStack'
import { push } from '#/routes/stack'
import { useReturn } from '#/routes/useReturn'
import { AutoServiceAppBar } from '#/user/components/autoService/AutoServiceAppBar'
import { ForBuyer } from '#/user/components/tracking/ForBuyer'
import { helpWith, ValidationDeliveryController } from '#/user/controllers/tracking/ValidationDeliveryController'
import type { TrackingPages } from './table'
import styles from './ValidationDeliveryPage.module.css'

type Params = TrackingPages['ValidationDeliveryPage']

/** Before the help with an order: which delivery is it about? */
export const ValidationDeliveryPage = (order: Params) => (
  <>
    <AutoServiceAppBar orderId={order.orderCode} orderDate={order.orderDate} />
    <ForBuyer customer={order.customer}>
      <Deliveries order={order} />
    </ForBuyer>
  </>
)

function Deliveries({ order }: { order: Params }) {
  const page = usePageId()
  const controller = useController(() => new ValidationDeliveryController(page, order))
  useReturn(controller.load)
  return (
    <main className="cards">
      <NetworkGate of={controller} failing="Não foi possível carregar as entregas" skeleton={places}>
        {deliveries =>
          // with a single one the page gives way to the next
          deliveries.length < 2 ? (
            places
          ) : (
            <>
              <h2>Selecione a entrega</h2>
              <Panel isPadded={false}>
                {deliveries.map((delivery, i) => (
                  <ListRow
                    key={delivery.id || i}
                    title={
                      <span className={styles.delivery}>
                        Entrega <span className={styles.number}>{i + 1}</span> com {delivery.items.length} produtos
                      </span>
                    }
                    onClick={() => void push('NeedHelpPage', helpWith(order, delivery))}
                  />
                ))}
              </Panel>
            </>
          )
        }
      </NetworkGate>
    </main>
  )
}

const places = (
  <>
    <Skeleton height={23} width="50%" />
    <Skeleton height={121} />
  </>
)
