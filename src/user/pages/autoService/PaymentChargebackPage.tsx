import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Loader } from '#/core/Loader'
import { AutoServiceSkeleton } from '#/user/components/autoService/AutoServiceSkeleton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import { refundOptions, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getPaymentChargeback } from '#/user/repository/selfService'
import type { AutoServicePages } from './table'

type Params = AutoServicePages['PaymentChargebackPage']

/** What would make good for what went wrong? */
export const PaymentChargebackPage = (params: Params) => (
  <ServicePage controller={params.controller}>
    <RefundChoices {...params} />
  </ServicePage>
)

function RefundChoices({ controller, request, exchangeFollowUps }: Params) {
  const way = useController(() => new Loader(() => getPaymentChargeback(controller.orderId)))
  const choose = (refundOption: ServiceRequest['refundOption'], followUps = request.followUps) =>
    controller.onTapValidationsActions({ ...request, refundOption, followUps })
  return (
    <main className="cards">
      <AsyncContent
        loader={way}
        failureText="Não foi possível carregar as opções"
        skeleton={<AutoServiceSkeleton itemCount={5} />}
      >
        {isToAccount => (
          <Panel title="O que te deixaria satisfeito?" isPadded={false}>
            {([41, isToAccount ? 42 : 43] as const).map(option => (
              <ListRow key={option} title={refundOptions[option]} onClick={() => choose(option)} />
            ))}
            {exchangeFollowUps && <ListRow title={refundOptions[40]} onClick={() => choose(40, exchangeFollowUps)} />}
          </Panel>
        )}
      </AsyncContent>
    </main>
  )
}
