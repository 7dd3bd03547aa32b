/*
 * Supplies the price text that the Pix and billet rows share. Both amounts come from the
 * checkout's latest totals, while the controller decides whether the cash price applies at all.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { formatMoney } from '#/core/utils/money'
import { CardCouponVally } from './CardCouponVally'
import styles from './payment.module.css'

/** Shows the price and the discount for PIX or billet, or tells why the customer has to pay by card. */
export function CashPrice({ controller }: { controller: OrderPaymentController }) {
  const { resumeOrderModel, totalValueDeadline } = useCheckout()
  // This discount goes first. Only if it is 0, or no totals are loaded, does `CardCouponVally` get
  // the chance to show a coupon or voucher.
  const discount = resumeOrderModel?.discountValue ?? 0
  if (controller.isCardRequired) {
    return (
      <span className={styles.limit}>
        O desconto já cobre o preço à vista. Pague com cartão os {formatMoney(totalValueDeadline)} que restam do preço a prazo.
      </span>
    )
  }
  return (
    <>
      <span className={styles.price}>
        <b>{formatMoney(resumeOrderModel?.totalValue ?? 0)}</b> à vista
      </span>
      {discount > 0 ? (
        <span className={styles.discount}>
          já com desconto de <b>{formatMoney(discount)}</b>
        </span>
      ) : (
        <CardCouponVally />
      )}
    </>
  )
}
