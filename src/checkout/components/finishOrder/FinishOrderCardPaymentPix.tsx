/*
 * Shows the Pix code with its expiry and progress, all taken from a `PixController` made for the
 * order. A link below lets the customer give up on Pix: after a confirmation, it hands over to
 * `remakeOrder` of the page's own controller.
 */
import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { PixController } from '#/checkout/controllers/finishOrder/PixController'
import { useController } from '#/core/ChangeNotifier'
import { Panel } from '#/core/components/Panel'
import { PixSteps } from '#/core/components/PixSteps'
import { openDialog } from '#/routes/dialogs'
import styles from './finishOrder.module.css'

export function FinishOrderCardPaymentPix({ controller }: { controller: FinishOrderController }) {
  const { code, expiry, progress, reloadCode } = useController(() => new PixController(controller.order))

  // Does nothing unless the dialog returns a truthy answer, so an order is not remade by a stray
  // tap on the link.
  async function confirmAndRemakeOrder() {
    const title = 'Refazer este pedido para pagar de outra forma?'
    const isConfirmed = await openDialog('AppAlertDialog', { title, confirmLabel: 'Refazer pedido' })
    if (isConfirmed) await controller.remakeOrder()
  }

  return (
    <Panel>
      <PixSteps code={code} expiry={expiry} progress={progress} onRetry={reloadCode} />
      <button type="button" className={styles.link} onClick={confirmAndRemakeOrder}>
        Não conseguiu pagar com o Pix?
        <br />
        Refaça seu pedido aqui.
      </button>
    </Panel>
  )
}
