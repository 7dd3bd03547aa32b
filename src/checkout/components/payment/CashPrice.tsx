import { useCheckout } from '#/appConfig/useScope'
import { money } from '#/core/utils/money'
import { CardCouponVally } from './CardCouponVally'
import styles from './payment.module.css'

/** What PIX and billet cost, and what has been taken off. */
export function CashPrice() {
  const { resumeOrderModel } = useCheckout()
  const discount = resumeOrderModel?.discountValue ?? 0
  return (
    <>
      <span className={styles.price}>
        <b>{money(resumeOrderModel?.totalValue ?? 0)}</b> à vista
      </span>
      {discount > 0 ? (
        <span className={styles.discount}>
          já com desconto de <b>{money(discount)}</b>
        </span>
      ) : (
        <CardCouponVally />
      )}
    </>
  )
}
