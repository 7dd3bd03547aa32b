/*
 * Loads which kind of refund the order allows, then lists the choices. A tap copies the request,
 * adds the chosen option and the steps that go with it, and gives the copy to the controller,
 * which continues from there.
 */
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

/** Asks whether the customer wants a voucher, their money back or, if possible, a new product. */
export const PaymentChargebackPage = (params: Params) => (
  <ServicePage controller={params.controller}>
    <RefundChoices {...params} />
  </ServicePage>
)

function RefundChoices({ controller, request, exchangeFollowUps }: Params) {
  const refundLoader = useController(() => new Loader(() => getPaymentChargeback(controller.orderId)))
  // Without a second argument the request keeps its own steps: `chooseRefund(41)` continues with
  // `request.followUps`, while `chooseRefund(40, exchangeFollowUps)` replaces them.
  const chooseRefund = (refundOption: ServiceRequest['refundOption'], followUps = request.followUps) =>
    controller.onTapValidationsActions({ ...request, refundOption, followUps })
  // Option 41 is listed in both cases, followed by 42 if the loaded value is true and 43 if it is
  // false. Option 40 comes last and depends only on `exchangeFollowUps` being defined: an empty
  // array is truthy, so it still shows the row.
  return (
    <main className="cards">
      <AsyncContent
        loader={refundLoader}
        failureText="Não foi possível carregar as opções"
        skeleton={<AutoServiceSkeleton itemCount={5} />}
      >
        {isRefundToAccount => (
          <Panel title="O que te deixaria satisfeito?" isPadded={false}>
            {([41, isRefundToAccount ? 42 : 43] as const).map(option => (
              <ListRow key={option} title={refundOptions[option]} onClick={() => chooseRefund(option)} />
            ))}
            {exchangeFollowUps && <ListRow title={refundOptions[40]} onClick={() => chooseRefund(40, exchangeFollowUps)} />}
          </Panel>
        )}
      </AsyncContent>
    </main>
  )
}
