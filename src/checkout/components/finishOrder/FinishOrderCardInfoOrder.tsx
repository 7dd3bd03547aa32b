import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import type { PaymentMethod } from '#/checkout/models/Payment'
import { Panel } from '#/core/components/Panel'
import { formatMoney } from '#/core/utils/money'
import { FinishOrderGoToOrderButton } from './FinishOrderGoToOrderButton'
import styles from './finishOrder.module.css'

const paymentMethodTexts: Record<PaymentMethod, string> = {
  CP: 'no vale compra',
  B: 'no boleto à vista',
  C: 'pelo cartão de crédito',
  PX: 'pelo pix à vista',
}

type Props = {
  order: FinishOrderModel
  hasButton: boolean
  /** True if a voucher has covered the whole order. The amount is then hidden. */
  isPaid?: boolean
}

export function FinishOrderCardInfoOrder({ order, hasButton, isPaid = false }: Props) {
  const { orderId, payment, valueOrder } = order
  const isPlaced = order.returnOrder === 'sucesso'
  // `hasButton` is false only while the bank waits for a PIX payment: the card with the products then has the button
  const isAwaitingPayment = payment === 'B' || (payment === 'PX' && !hasButton)
  return (
    <Panel>
      <div className={styles.sides}>
        <p>
          Pedido
          <b>{orderId}</b>
        </p>
        {!isPaid && (
          <p>
            <b>{formatMoney(valueOrder)}</b>
            {payment && paymentMethodTexts[payment]}
          </p>
        )}
      </div>
      {isPlaced && hasButton && <FinishOrderGoToOrderButton orderId={orderId} />}
      {isPlaced && isAwaitingPayment && (
        <p>
          Status: <b className={styles.waiting}>Aguardando pagamento</b>
        </p>
      )}
    </Panel>
  )
}
