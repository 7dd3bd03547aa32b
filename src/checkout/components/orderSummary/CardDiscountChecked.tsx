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
  if (!hasDiscount) return null
  const codeText = isVoucher ? 'vale compra' : 'cupom de desconto'
  return (
    <ReviewCard
      title={`Desconto de ${getDiscountName(checkout)}`}
      changeLabel="Alterar forma de pagamento"
      onChange={goBackToPayment}
    >
      <ListRow
        icon={usesPoints ? <KudoraMark size={24} /> : <TicketPercent size={24} aria-hidden />}
        title={`Você utilizou ${usesPoints ? 'pontos' : codeText}`}
        text={`no valor de ${formatMoney(appliedDiscountValue)}`}
      />
    </ReviewCard>
  )
}

function getDiscountName({ isVoucher, hasVoucherOrCoupon }: CheckoutController) {
  if (isVoucher) return ' Vale Compra' // the store's own text, which starts with a space. The screen doesn't show that space
  return hasVoucherOrCoupon ? 'Cupom' : 'Pontos'
}
