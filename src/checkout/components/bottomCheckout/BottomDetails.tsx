import { useCheckout } from '#/appConfig/useScope'
import { money } from '#/core/utils/money'
import {
  BottomDiscount,
  BottomKudoraInformation,
  BottomLine,
  BottomQtdValueProducts,
  BottomSubTotalValueDeadline,
} from './totals'

type Props = {
  /** What the products cost, as this step counts. */
  products: number
  /** The same in instalments, where the step shows both. */
  deadline?: number
  /** Of the chosen payment; 0 is shown too. */
  discount?: number
  /** Of the chosen plan. */
  interest?: number
  /** For the steps from the payment on: a voucher stands among the discounts, and each leads to its rules. */
  hasRules?: boolean
}

/** How the total is made up, but for the freight. */
export function BottomDetails({ products, deadline, discount, interest = 0, hasRules = false }: Props) {
  const checkout = useCheckout()
  const { totalGuaranteeValue, warrantyItemsQuantity, shippingValue, isVoucher, hasVoucherOrCoupon } = checkout
  const name = isVoucher ? 'Vale compra' : hasVoucherOrCoupon ? 'Cupom de Desconto' : 'Kudora'
  return (
    <>
      <BottomQtdValueProducts count={checkout.totalQuantity} value={products} />
      {deadline !== undefined && checkout.totalValue !== checkout.totalValueDeadline && (
        <BottomSubTotalValueDeadline value={deadline} />
      )}
      {discount !== undefined && (
        <BottomLine label="Desconto">
          <b>- {money(discount)}</b>
        </BottomLine>
      )}
      {checkout.appliedDiscountValue > 0 && (hasRules || !isVoucher) && (
        <BottomDiscount
          most={products + totalGuaranteeValue + Math.max(0, shippingValue)}
          label={
            <>
              {name} {(hasRules || !hasVoucherOrCoupon) && <BottomKudoraInformation isCoupon={hasVoucherOrCoupon} />}
            </>
          }
        />
      )}
      {totalGuaranteeValue > 0 && (
        <BottomLine label={`Garantia estendida${warrantyItemsQuantity < 1 ? '' : ` (${warrantyItemsQuantity})`}`}>
          <b>{money(totalGuaranteeValue)}</b>
        </BottomLine>
      )}
      {interest > 0 && (
        <BottomLine label="Juros">
          <b>{money(interest)}</b>
        </BottomLine>
      )}
    </>
  )
}
