import { ServiceOptions } from '#/user/components/autoService/ServiceOptions'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import type { ServiceStep } from './table'

/** What stands below an option. */
export const ServiceOptionsPage = ({ controller, request }: ServiceStep) => (
  <ServicePage controller={controller}>
    <ServiceOptions controller={controller} delivery={request.delivery} parent={request.node.id} />
  </ServicePage>
)
