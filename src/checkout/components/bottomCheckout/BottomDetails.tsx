import { useCheckout } from '#/appConfig/useScope'
import { formatMoney } from '#/core/utils/money'
import {
  BottomDiscount,
  BottomKudoraInformation,
  BottomLine,
  BottomQtdValueProducts,
  BottomSubTotalValueDeadline,
} from './totals'

type Props = {
  /** What the products cost, as this step counts. */
  productsValue: number
  /** The same in instalments, where the step shows both. */
  productsValueDeadline?: number
  /** Of the chosen payment; 0 is shown too. */
  discount?: number
  /** Of the chosen plan. */
  interest?: number
  /** For the steps from the payment on: a voucher stands among the discounts, and each leads to its rules. */
  showsDiscountRules?: boolean
}

/** How the total is made up, but for the freight. */
export function BottomDetails({
  productsValue,
  productsValueDeadline,
  discount,
  interest = 0,
  showsDiscountRules = false,
}: Props) {
  const checkout = useCheckout()
  const { totalGuaranteeValue, warrantyItemsQuantity, shippingValue, isVoucher, hasVoucherOrCoupon } = checkout
  const name = isVoucher ? 'Vale compra' : hasVoucherOrCoupon ? 'Cupom de Desconto' : 'Kudora'
  return (
    <>
      <BottomQtdValueProducts count={checkout.totalQuantity} value={productsValue} />
      {productsValueDeadline !== undefined && checkout.totalValue !== checkout.totalValueDeadline && (
        <BottomSubTotalValueDeadline value={productsValueDeadline} />
      )}
      {discount !== undefined && (
        <BottomLine label="Desconto">
          <b>- {formatMoney(discount)}</b>
        </BottomLine>
      )}
      {checkout.appliedDiscountValue > 0 && (showsDiscountRules || !isVoucher) && (
        <BottomDiscount
          maxDiscount={productsValue + totalGuaranteeValue + Math.max(0, shippingValue)}
          label={
            <>
              {name} {(showsDiscountRules || !hasVoucherOrCoupon) && <BottomKudoraInformation isCoupon={hasVoucherOrCoupon} />}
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
