import { useController } from '#/core/ChangeNotifier'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Skeleton } from '#/core/components/Skeleton'
import { usePageId } from '#/routes/PageStack'
import { push } from '#/routes/stack'
import { useReturn } from '#/routes/useReturn'
import { AutoServiceAppBar } from '#/user/components/autoService/AutoServiceAppBar'
import { DeliveryList } from '#/user/components/autoService/DeliveryList'
import { ForBuyer } from '#/user/components/tracking/ForBuyer'
import { helpWith, ValidationDeliveryController } from '#/user/controllers/tracking/ValidationDeliveryController'
import type { TrackingPages } from './table'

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
            <DeliveryList deliveries={deliveries} onTap={delivery => push('NeedHelpPage', helpWith(order, delivery))} />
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
