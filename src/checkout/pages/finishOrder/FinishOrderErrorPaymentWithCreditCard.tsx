/*
 * Lists the cards of a refused payment with the status that the bank sent for each, adds a refund
 * notice that fits the other card, and offers to make the order again. The payments come in as a
 * prop, while the customer's own card data and the function for the new order come from the
 * controller.
 */
import { useState } from 'react'
import { CardPaymentStatus } from '#/checkout/components/finishOrder/CardPaymentStatus'
import { FinishOrderRemakeOrderButton } from '#/checkout/components/finishOrder/FinishOrderRemakeOrderButton'
import styles from '#/checkout/components/finishOrder/finishOrder.module.css'
import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { Panel } from '#/core/components/Panel'
import type { PayloadDataWSModel } from '#/core/models/PayloadDataWSModel'

type Props = { controller: FinishOrderController; payments: PayloadDataWSModel[] }

/** Shown if a card was refused, which also cancels the order. Tells the reason and what the customer can do now. */
export function FinishOrderErrorPaymentWithCreditCard({ controller, payments }: Props) {
  const { order, remakeOrder } = controller
  // Index in `payments` of the open row, or undefined if all are closed. As there is one number
  // for the whole list, opening row 1 closes row 0, and a second tap on row 1 closes it too.
  const [openCard, setOpenCard] = useState<number>()
  // True if at least one payment has one of the given statuses. CANCELADO with EM PROCESSAMENTO
  // brings up the first notice, and CANCELADO with APROVADO the second. A single refused card
  // matches neither call, so no refund is promised for money that wasn't taken.
  const hasCardWithStatus = (...statuses: string[]) => payments.some(({ status }) => statuses.includes(status))
  return (
    <>
      <Panel isPadded={false}>
        {payments.map((payment, index) => (
          <CardPaymentStatus
            // biome-ignore lint/suspicious/noArrayIndexKey: two cards may have the same data
            key={index}
            payment={payment}
            cards={order.listPaymentsCards}
            isOpen={openCard === index}
            onToggle={() => setOpenCard(openCard === index ? undefined : index)}
          />
        ))}
        {hasCardWithStatus('EM PROCESSAMENTO') && (
          <p className={styles.warning}>
            Devido ao erro que ocorreu com um dos cartões utilizados, a sua compra será automaticamente <b>cancelada</b>. Vimos
            que o outro cartão utilizado ainda encontra-se com o pagamento em análise, mas fique tranquilo, pois caso ele seja
            aprovado o <u>valor creditado</u> será reembolsado em sua fatura em até <b>1 dia útil.</b>
          </p>
        )}
        {hasCardWithStatus('AUTORIZADO', 'APROVADO') && (
          <p className={styles.warning}>
            Devido ao erro que ocorreu com um dos cartões utilizados, a sua compra será automaticamente <b>cancelada</b>. Fique
            tranquilo, pois o <u>valor creditado</u> no seu <b>cartão aprovado</b> será reembolsado em sua fatura em até{' '}
            <b>1 dia útil.</b>
          </p>
        )}
      </Panel>
      <Panel>
        <p className={styles.centred}>
          Você pode refazer o seu pedido com um novo cartão ou outra forma de pagamento <b>(PIX ou Boleto).</b>
        </p>
        <p className={styles.centred}>
          Clique no botão abaixo caso queira
          <br />
          <b>refazer o seu pedido.</b>
        </p>
        <FinishOrderRemakeOrderButton onClick={remakeOrder} />
      </Panel>
    </>
  )
}
