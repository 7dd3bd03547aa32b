/*
 * Chooses the payment card from `order.payment`. Pix gets the whole controller because its card
 * can also remake the order, while the billet card needs only the order.
 */
import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { CardLuckyNumbers } from '#/core/components/CardLuckyNumbers'
import { Panel } from '#/core/components/Panel'
import { FinishOrderCardPaymentBillet } from './FinishOrderCardPaymentBillet'
import { FinishOrderCardPaymentPix } from './FinishOrderCardPaymentPix'

/** How the placed order is paid now. */
export function FinishOrderCardPayment({ controller }: { controller: FinishOrderController }) {
  const { order } = controller
  if (order.payment === 'PX') return <FinishOrderCardPaymentPix controller={controller} />
  // A billet is the only payment that also shows the order's lucky numbers here.
  if (order.payment === 'B') {
    return (
      <>
        <FinishOrderCardPaymentBillet order={order} />
        <CardLuckyNumbers count={order.luckyNumber} />
      </>
    )
  }
  // Any value other than 'PX' and 'B' ends up here, so a new payment code shows this notice until
  // it gets a branch of its own above.
  return (
    <Panel title="Aguardando aprovação">
      <p>Estamos aguardando o retorno do banco emissor, fique tranquilo, iremos lhe manter informado.</p>
    </Panel>
  )
}
