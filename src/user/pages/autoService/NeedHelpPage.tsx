/*
 * Starts the help for one order: it sets up the controller for that order and shows the first list
 * of options.
 */
import { useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { preloadPagesWhenIdle } from '#/routes/stack'
import { ServiceOptions } from '#/user/components/autoService/ServiceOptions'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import type { AutoServicePages } from './table'

/** The first page of the help with an order. */
export function NeedHelpPage({ idDelivery, ...order }: AutoServicePages['NeedHelpPage']) {
  // `idDelivery` is kept out of the controller's data and goes only to the list of options.
  const controller = useController(() => new AutoServiceController(order))
  // Runs once per mount. The arrow function returns the result of `preloadPagesWhenIdle`, which
  // React takes as the effect's cleanup.
  useEffect(() => preloadPagesWhenIdle('InformativePage', 'DescriptionAndUploadPage', 'FormInformationsPage'), [])
  return (
    <ServicePage controller={controller}>
      <ServiceOptions controller={controller} delivery={idDelivery} heading="Como podemos te ajudar?" />
    </ServicePage>
  )
}
