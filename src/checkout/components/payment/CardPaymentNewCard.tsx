/*
 * Draws the row for paying with a card that isn't saved yet, with the interest-free offer and
 * either the single-payment price or the applied discount. It draws nothing until the totals have
 * brought at least one plan.
 */
import { CreditCard } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { ListRow } from '#/core/components/ListRow'
import { formatMoney } from '#/core/utils/money'
import { CardCouponVally } from './CardCouponVally'
import styles from './payment.module.css'
import { SingleInstallmentPrice } from './SingleInstallmentPrice'

export function CardPaymentNewCard({ controller }: { controller: OrderPaymentController }) {
  const { installments, totalValueDeadline, resumeOrderModel } = useCheckout()
  const plan = resumeOrderModel?.interestFreePlan
  const { isCoveredByVoucher, payByNewCard } = controller
  const [singleInstallment] = installments
  if (!singleInstallment) return null
  // With equal prices, a separate line for one instalment would only repeat the amount, so the
  // coupon's or voucher's discount takes its place. `CardCouponVally` draws nothing if none is in
  // use.
  const isSamePrice = singleInstallment.valorTotal === totalValueDeadline
  return (
    <ListRow
      icon={<CreditCard size={24} aria-hidden />}
      title="Novo cartão crédito"
      text={
        <span className={styles.lines}>
          {plan && (
            <span className={styles.price}>
              <b>{formatMoney(plan.total)}</b> em até {plan.count}x {formatMoney(plan.value)}
            </span>
          )}
          {isSamePrice ? <CardCouponVally /> : <SingleInstallmentPrice plan={singleInstallment} />}
        </span>
      }
      onClick={isCoveredByVoucher ? undefined : payByNewCard}
    />
  )
}
