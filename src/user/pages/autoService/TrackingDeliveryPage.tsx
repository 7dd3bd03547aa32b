import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Loader } from '#/core/Loader'
import { push } from '#/routes/stack'
import { DocumentRow } from '#/user/components/autoService/DocumentRow'
import { MoreHelpButton } from '#/user/components/autoService/MoreHelpButton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import type { Tracking } from '#/user/models/orders/Tracking'
import { getTrackingDetail } from '#/user/repository/orders'
import type { ServiceStep } from './table'

/** Helps a customer who asks where their order is: it links to the tracking, or continues to a ticket. */
export const TrackingDeliveryPage = ({ controller, request }: ServiceStep) => (
  <ServicePage controller={controller}>
    <main className="cards">
      <h2>Como podemos te ajudar ?</h2>
      <TrackingRow controller={controller} request={request} />
      <MoreHelpButton
        onTap={() =>
          void push('DescriptionAndUploadPage', {
            controller,
            request: { ...request, followUps: [] },
            withDescription: true,
            descriptionRequired: true,
            withUpload: false,
            uploadRequired: false,
          })
        }
      />
    </main>
  </ServicePage>
)

function TrackingRow({ controller, request }: ServiceStep) {
  const { delivery: idEntrega } = request
  const order = { idClient: Number(controller.clientId), orderNumber: controller.orderId, idEntrega }
  // without a delivery, there is nothing to load: `Loader` sends no request if it gets an initial value
  const initialPoints = idEntrega ? undefined : []
  const pointsLoader = useController(
    () => new Loader(() => getTrackingDetail(order.idClient, order.orderNumber, idEntrega ?? ''), initialPoints),
  )

  function openTracking(trackingList: Tracking[]) {
    // with `isAutoService`, `TrackingPage` doesn't show the carrier, so `shippingCompany` and `trackingId` can be empty
    const withoutCarrier = { isAutoService: true, shippingCompany: '', trackingId: '' }
    void push('TrackingPage', { ...order, ...withoutCarrier, customer: controller.customer, trackingList })
  }

  return (
    <AsyncContent loader={pointsLoader} failureText="Não foi possível carregar o rastreio" skeleton={<Skeleton height={60} />}>
      {points => (
        <Panel isPadded={false}>
          <DocumentRow
            text="Para rastrear a entrega"
            missingText="Rastreio da entrega não está disponível no momento."
            onTap={points.length > 0 && (() => openTracking(points))}
          />
        </Panel>
      )}
    </AsyncContent>
  )
}
