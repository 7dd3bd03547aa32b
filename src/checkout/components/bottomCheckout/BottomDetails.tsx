import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { formatMoney } from '#/core/utils/money'
import {
  BottomDiscount,
  BottomKudoraInformation,
  BottomLine,
  BottomQtdValueProducts,
  BottomSubTotalValueDeadline,
} from './totals'

type Props = {
  /** The price of all products: either the cash price (by PIX or billet) or the price in instalments. */
  productsValue: number
  /** If `productsValue` is the cash price, you can pass the price in instalments here: the bar shows both if they differ. */
  valueInInstallments?: number
  /** What a coupon, a voucher or points take off: see `getShownDiscount`. */
  appliedDiscount: number
  /** The discount for the chosen payment. If undefined, its line is hidden. */
  discount?: number
  interest?: number
  /** If true, lists a voucher too, and links coupons and vouchers to their rules. If false, `CheckoutBar` shows the voucher. */
  showsDiscountRules?: boolean
}

/** Lists everything that the total consists of, except the freight. */
export function BottomDetails(props: Props) {
  const { productsValue, valueInInstallments, appliedDiscount, discount, interest = 0, showsDiscountRules = false } = props
  const checkout = useCheckout()
  const { totalGuaranteeValue, warrantyItemsQuantity, isVoucher, hasVoucherOrCoupon } = checkout
  const hasTwoPrices = checkout.totalValue !== checkout.totalValueDeadline
  const isDiscountListed = checkout.appliedDiscountValue > 0 && (showsDiscountRules || !isVoucher)
  return (
    <>
      <BottomQtdValueProducts count={checkout.totalQuantity} value={productsValue} />
      {hasTwoPrices && valueInInstallments !== undefined && <BottomSubTotalValueDeadline value={valueInInstallments} />}
      {discount !== undefined && (
        <BottomLine label="Desconto">
          <b>- {formatMoney(discount)}</b>
        </BottomLine>
      )}
      {isDiscountListed && (
        <BottomDiscount
          value={appliedDiscount}
          label={
            <>
              {getDiscountName(checkout)}{' '}
              {(showsDiscountRules || !hasVoucherOrCoupon) && <BottomKudoraInformation isCoupon={hasVoucherOrCoupon} />}
            </>
          }
        />
      )}
      {totalGuaranteeValue > 0 && (
        <BottomLine label={`Garantia estendida${warrantyItemsQuantity < 1 ? '' : ` (${warrantyItemsQuantity})`}`}>
          <b>{formatMoney(totalGuaranteeValue)}</b>
        </BottomLine>
      )}
      {interest > 0 && (
        <BottomLine label="Juros">
          <b>{formatMoney(interest)}</b>
        </BottomLine>
      )}
    </>
  )
}

function getDiscountName({ isVoucher, hasVoucherOrCoupon }: CheckoutController) {
  if (isVoucher) return 'Vale compra'
  if (hasVoucherOrCoupon) return 'Cupom de Desconto'
  return 'Kudora' // the loyalty points
}
