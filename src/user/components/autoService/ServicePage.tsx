/*
 * Places the app bar above a body that `RequireOrderOwner` wraps, so the page's content and the
 * loading veil depend on the owner check and the bar doesn't. The one controller supplies the
 * order for the bar, the customer for the check and the source of the veil.
 */
import type { ReactNode } from 'react'
import { TicketLoadingVeil } from '#/user/components/serviceTicket/TicketLoadingVeil'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { AutoServiceAppBar } from './AutoServiceAppBar'

type Props = {
  controller: AutoServiceController
  children: ReactNode
}

/** The layout of most pages that help with an order. */
export const ServicePage = ({ controller, children }: Props) => (
  <>
    <AutoServiceAppBar orderId={controller.orderId} orderDate={controller.orderDate} />
    <RequireOrderOwner customer={controller.customer}>
      {children}
      <TicketLoadingVeil controller={controller} />
    </RequireOrderOwner>
  </>
)
