import { useController } from '#/core/ChangeNotifier'
import { ListRow } from '#/core/components/ListRow'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { AutoServiceSkeleton } from '#/user/components/autoService/AutoServiceSkeleton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import { ChargebackController } from '#/user/controllers/autoService/ChargebackController'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import type { AutoServicePages } from './table'

type Params = AutoServicePages['PaymentChargebackPage']

/** What would make good for what went wrong? */
export const PaymentChargebackPage = (params: Params) => (
  <ServicePage controller={params.controller}>
    <Choices {...params} />
  </ServicePage>
)

function Choices({ controller, request, exchangeFollowUps }: Params) {
  const { isToAccount, isLoading, hasFailed, load } = useController(() => new ChargebackController(controller.orderId))
  const choose = (refundOption: ServiceRequest['refundOption'], followUps = request.followUps) =>
    controller.onTapValidationsActions({ ...request, refundOption, followUps })
  return (
    <main className="cards">
      <NetworkGate
        isLoading={isLoading}
        hasFailed={hasFailed}
        onRetry={load}
        failure="Não foi possível carregar as opções"
        skeleton={<AutoServiceSkeleton itemCount={5} />}
      >
        <Panel title="O que te deixaria satisfeito?" isPadded={false}>
          <ListRow title="Vale compras" onClick={() => choose(41)} />
          {isToAccount ? (
            <ListRow title="Reembolso em conta corrente" onClick={() => choose(42)} />
          ) : (
            <ListRow title="Estorno cartão de crédito" onClick={() => choose(43)} />
          )}
          {exchangeFollowUps && <ListRow title="Substituir por novo produto" onClick={() => choose(40, exchangeFollowUps)} />}
        </Panel>
      </NetworkGate>
    </main>
  )
}
