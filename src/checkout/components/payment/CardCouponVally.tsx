import { useCheckout } from '#/appConfig/useScope'
import { formatMoney } from '#/core/utils/money'
import styles from './payment.module.css'

/** Shows the code of the coupon or the voucher in use, and its discount. */
export function CardCouponVally() {
  const { hasVoucherOrCoupon, isVoucher, voucherCode, appliedDiscountValue } = useCheckout()
  if (!hasVoucherOrCoupon || appliedDiscountValue <= 0) return null
  return (
    <>
      <span className={styles.code}>
        {isVoucher ? 'VALE' : 'CUPOM'} APLICADO: <b>{voucherCode}</b>
      </span>
      <span className={styles.discount}>
        desconto de <b>{formatMoney(appliedDiscountValue)}</b>
      </span>
    </>
  )
}
