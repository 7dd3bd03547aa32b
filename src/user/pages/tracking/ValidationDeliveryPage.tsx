import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { Skeleton } from '#/core/components/Skeleton'
import { usePageId } from '#/routes/PageStack'
import { push } from '#/routes/stack'
import { useReturn } from '#/routes/useReturn'
import { AutoServiceAppBar } from '#/user/components/autoService/AutoServiceAppBar'
import { DeliveryList } from '#/user/components/autoService/DeliveryList'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import { toHelpParams, ValidationDeliveryController } from '#/user/controllers/tracking/ValidationDeliveryController'
import type { TrackingPages } from './table'

type Params = TrackingPages['ValidationDeliveryPage']

/** Before the help with an order: which delivery is it about? */
export const ValidationDeliveryPage = (order: Params) => (
  <>
    <AutoServiceAppBar orderId={order.orderCode} orderDate={order.orderDate} />
    <RequireOrderOwner customer={order.customer}>
      <Deliveries order={order} />
    </RequireOrderOwner>
  </>
)

function Deliveries({ order }: { order: Params }) {
  const page = usePageId()
  const controller = useController(() => new ValidationDeliveryController(page, order))
  useReturn(controller.load)
  return (
    <main className="cards">
      <AsyncContent loader={controller} failureText="Não foi possível carregar as entregas" skeleton={skeletons}>
        {deliveries =>
          // with a single one the page gives way to the next
          deliveries.length < 2 ? (
            skeletons
          ) : (
            <DeliveryList deliveries={deliveries} onTap={delivery => push('NeedHelpPage', toHelpParams(order, delivery))} />
          )
        }
      </AsyncContent>
    </main>
  )
}

const skeletons = (
  <>
    <Skeleton height={23} width="50%" />
    <Skeleton height={121} />
  </>
)
