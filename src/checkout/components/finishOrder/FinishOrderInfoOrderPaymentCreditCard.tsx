/*
 * Sums up an order paid by card: the order number as title, one line for each card with its
 * installments, then the order's total and a button to its details. Everything comes from the
 * order except `isInAnalysis`, which the caller decides.
 */
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { CardLine } from '#/core/components/CardLine'
import { Panel } from '#/core/components/Panel'
import { formatMoney } from '#/core/utils/money'
import { FinishOrderGoToOrderButton } from './FinishOrderGoToOrderButton'
import styles from './finishOrder.module.css'

type Props = { order: FinishOrderModel; isInAnalysis: boolean }

/**
 * Each line is keyed by its card number, so React needs the numbers to differ within one order.
 * The total is `valueOrder` as the order gives it, not a sum of the installments above it.
 */
export const FinishOrderInfoOrderPaymentCreditCard = ({ order, isInAnalysis }: Props) => (
  <Panel
    isPadded={false}
    title={
      <>
        Nº Pedido <span className={styles.accent}>{order.orderId}</span>
      </>
    }
  >
    {order.listPaymentsCards.map(({ cardNumber, imageCard, slugCard, installmentQuantity, installmentValue }) => (
      <CardLine
        key={cardNumber}
        brand={imageCard}
        name={slugCard}
        number={cardNumber}
        text={`Você pagará ${installmentQuantity} x ${formatMoney(installmentValue)}`}
      />
    ))}
    <div className={styles.foot}>
      <p>
        Totalizando o valor de <b className={styles.accent}>{formatMoney(order.valueOrder)}</b>
      </p>
      <FinishOrderGoToOrderButton orderId={order.orderId} />
      {isInAnalysis && (
        <p>
          Status: <b className={styles.waiting}>Pagamento em análise</b>
        </p>
      )}
    </div>
  </Panel>
)
