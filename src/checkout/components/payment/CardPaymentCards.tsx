/*
 * Lists the customer's saved cards under the instalment offers that apply to them all. A tap hands
 * the card to the controller, which carries on with the payment. Nothing is drawn without cards,
 * or before the totals have brought any plans.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { CardLine } from '#/core/components/CardLine'
import { Panel } from '#/core/components/Panel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { formatMoney } from '#/core/utils/money'
import styles from './payment.module.css'
import { SingleInstallmentPrice } from './SingleInstallmentPrice'

type Props = {
  controller: OrderPaymentController
  cards: CreditCartModel[]
}

export function CardPaymentCards({ controller, cards }: Props) {
  const { installments, totalValueDeadline, resumeOrderModel } = useCheckout()
  const plan = resumeOrderModel?.interestFreePlan
  const { isCoveredByVoucher, payBySavedCard } = controller
  // The first plan is taken as the one for a single payment. Its price is shown only if it differs
  // from the instalment total: 950 against 1000 adds the line, 1000 against 1000 doesn't.
  const [singleInstallment] = installments
  if (!singleInstallment || !cards.length) return null
  return (
    <Panel title="Meus cartões" isPadded={false}>
      <p className={styles.plans}>
        {plan && (
          <span>
            em até {plan.count}x {formatMoney(plan.value)}
          </span>
        )}
        {singleInstallment.valorTotal !== totalValueDeadline && <SingleInstallmentPrice plan={singleInstallment} />}
      </p>
      {cards.map(card => (
        <CardLine
          key={card.idCard}
          brand={card.imageCard}
          name={card.slugCard}
          number={card.cardNumber}
          onClick={isCoveredByVoucher ? undefined : () => payBySavedCard(card)}
        />
      ))}
    </Panel>
  )
}
