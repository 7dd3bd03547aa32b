import { ServiceOptions } from '#/user/components/autoService/ServiceOptions'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import type { ServiceStep } from './table'

/** Lists more exact descriptions of the problem that the customer has chosen on the page before. */
export const ServiceOptionsPage = ({ controller, request }: ServiceStep) => (
  <ServicePage controller={controller}>
    <ServiceOptions controller={controller} delivery={request.delivery} parent={request.node.id} />
  </ServicePage>
)
