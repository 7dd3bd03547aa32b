import { useCheckout } from '#/appConfig/useScope'
import { formatMoney } from '#/core/utils/money'
import styles from './payment.module.css'

/** Shows the discount of the coupon or the voucher in use. Also shows its code, unless it was applied on the store's site. */
export function CardCouponVally() {
  const { hasVoucherOrCoupon, isVoucher, voucherCode, appliedDiscountValue } = useCheckout()
  if (!hasVoucherOrCoupon || appliedDiscountValue <= 0) return null
  return (
    <>
      {voucherCode && (
        <span className={styles.code}>
          {isVoucher ? 'VALE' : 'CUPOM'} APLICADO: <b>{voucherCode}</b>
        </span>
      )}
      <span className={styles.discount}>
        desconto de <b>{formatMoney(appliedDiscountValue)}</b>
      </span>
    </>
  )
}
