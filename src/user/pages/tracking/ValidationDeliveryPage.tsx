/*
 * Lists the deliveries of an order and opens the help page for the one that the customer taps.
 * `ValidationDeliveryController` loads the list and is itself the loader that `AsyncContent`
 * watches. The app bar stands outside `RequireOrderOwner`, so it doesn't depend on that check,
 * while the deliveries do.
 */
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { Skeleton } from '#/core/components/Skeleton'
import { usePageId } from '#/routes/PageStack'
import { push } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { AutoServiceAppBar } from '#/user/components/autoService/AutoServiceAppBar'
import { DeliveryList } from '#/user/components/autoService/DeliveryList'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import { toHelpPageParams, ValidationDeliveryController } from '#/user/controllers/tracking/ValidationDeliveryController'
import type { TrackingPages } from './table'

type Params = TrackingPages['ValidationDeliveryPage']

/** Asks which delivery of an order the customer needs help with, then opens `NeedHelpPage`. */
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
  // The controller gets the page's id besides the order, so that it can refer to this page and not
  // just to whichever is on top.
  const controller = useController(() => new ValidationDeliveryController(page, order))
  useOnReturnToPage(controller.load)
  return (
    <main className="cards">
      <AsyncContent loader={controller} failureText="Não foi possível carregar as entregas" skeleton={skeletons}>
        {deliveries =>
          // with fewer than two deliveries there is nothing to choose: `NeedHelpPage` is about to replace this page
          deliveries.length < 2 ? (
            skeletons
          ) : (
            <DeliveryList deliveries={deliveries} onTap={delivery => push('NeedHelpPage', toHelpPageParams(order, delivery))} />
          )
        }
      </AsyncContent>
    </main>
  )
}

/**
 * Used both while loading and when there is no choice to make, so the placeholder stays the same
 * between the two. The constant stands below its user, which works because rendering starts only
 * after the module has been evaluated.
 */
const skeletons = (
  <>
    <Skeleton height={23} width="50%" />
    <Skeleton height={121} />
  </>
)
