/*
 * Reviews the discount on the order, whether it comes from points, a voucher or a coupon, and
 * leads back to the payment step to change it.
 */
import { TicketPercent } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { ListRow } from '#/core/components/ListRow'
import { formatMoney } from '#/core/utils/money'
import { goBackToPayment } from './CardPaymentChecked'
import { ReviewCard } from './ReviewCard'

export function CardDiscountChecked() {
  const checkout = useCheckout()
  const { appliedDiscountValue, usesPoints, isVoucher } = checkout
  const hasDiscount = appliedDiscountValue > 0
  // Past this point there is a discount, and `getTitle` relies on that: it takes the lack of a
  // code to mean points.
  if (!hasDiscount) return null
  // Only used if the discount doesn't come from points.
  const codeText = isVoucher ? 'vale compra' : 'cupom de desconto'
  return (
    <ReviewCard title={getTitle(checkout)} changeLabel="Alterar forma de pagamento" onChange={goBackToPayment}>
      <ListRow
        icon={usesPoints ? <KudoraMark size={24} /> : <TicketPercent size={24} aria-hidden />}
        title={`Você utilizou ${usesPoints ? 'pontos' : codeText}`}
        text={`no valor de ${formatMoney(appliedDiscountValue)}`}
      />
    </ReviewCard>
  )
}

/**
 * Checks for a code first, since `isVoucher` only tells vouchers from coupons.
 */
function getTitle({ isVoucher, hasVoucherOrCoupon }: CheckoutController) {
  if (!hasVoucherOrCoupon) return 'Desconto de Pontos'
  return isVoucher ? 'Desconto de  Vale Compra' : 'Desconto de Cupom' // the store writes two spaces, but the screen shows one
}
