import { Clock } from 'lucide-react'
import { FinishOrderCardProducts } from '#/checkout/components/finishOrder/FinishOrderCardProducts'
import { ResultPage } from '#/checkout/components/finishOrder/ResultPage'
import { ConfirmingOrderController } from '#/checkout/controllers/finishOrder/ConfirmingOrderController'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { useReturn } from '#/routes/useReturn'

/** Neither placed nor refused: the page clears it up and leads on by itself. */
export function ConfirmingOrderPage({ order }: { order: FinishOrderModel }) {
  const { isLooking, look } = useController(() => new ConfirmingOrderController())
  useReturn(look)
  return (
    <ResultPage outcome="pending" icon={<Clock size={44} />} title={order.title} text={order.subTitle}>
      <Panel>
        <p>Estamos procurando seu pedido. Sem uma boa conexão com a internet isso pode demorar um pouco.</p>
        <ButtonOutilneWidget isBusy={isLooking} onClick={look}>
          Verificar agora
        </ButtonOutilneWidget>
      </Panel>
      <FinishOrderCardProducts order={order} />
    </ResultPage>
  )
}
