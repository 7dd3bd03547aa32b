import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { PixController } from '#/checkout/controllers/finishOrder/PixController'
import { useController } from '#/core/ChangeNotifier'
import { Panel } from '#/core/components/Panel'
import { PixSteps } from '#/core/components/PixSteps'
import styles from './finishOrder.module.css'

export function FinishOrderCardPaymentPix({ controller }: { controller: FinishOrderController }) {
  const { code, expiry, progress, ask } = useController(() => new PixController(controller.order))
  return (
    <Panel>
      <PixSteps code={code} expiry={expiry} progress={progress} onMissing={ask} />
      <button type="button" className={styles.link} onClick={controller.remakeOrder}>
        Não conseguiu pagar com o Pix?
        <br />
        Refaça seu pedido aqui.
      </button>
    </Panel>
  )
}
