/*
 * Shows a pending result built from the order, while a controller looks for the real outcome. The
 * check starts when the customer returns to the page or presses the button, and both use the same
 * controller function.
 */
import { Clock } from 'lucide-react'
import { FinishOrderCardProducts } from '#/checkout/components/finishOrder/FinishOrderCardProducts'
import { ResultPage } from '#/checkout/components/finishOrder/ResultPage'
import { ConfirmingOrderController } from '#/checkout/controllers/finishOrder/ConfirmingOrderController'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'

/** Shown while the app doesn't know whether the order was placed. As soon as it knows, it opens the result by itself. */
export function ConfirmingOrderPage({ order }: { order: FinishOrderModel }) {
  // The function is taken off the controller and later called without it, so it must not rely on
  // `this` being set by the call. `isChecking` keeps the button busy during a check.
  const { isChecking, checkOrderAndOpenResult } = useController(() => new ConfirmingOrderController())
  useOnReturnToPage(checkOrderAndOpenResult)
  return (
    <ResultPage outcome="pending" icon={<Clock size={44} />} title={order.title} text={order.subTitle}>
      <Panel>
        <p>Estamos procurando seu pedido. Sem uma boa conexão com a internet isso pode demorar um pouco.</p>
        <ButtonOutilneWidget isBusy={isChecking} onClick={checkOrderAndOpenResult}>
          Verificar agora
        </ButtonOutilneWidget>
      </Panel>
      <FinishOrderCardProducts order={order} />
    </ResultPage>
  )
}
