import { TicketPercent } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { ListRow } from '#/core/components/ListRow'
import { formatMoney } from '#/core/utils/money'
import { goBackToPayment } from './CardPaymentChecked'
import { ReviewCard } from './ReviewCard'

/** What coupon, voucher or points take off; nothing without any. */
export function CardDiscountChecked() {
  const { appliedDiscountValue, usesPoints, isVoucher, hasVoucherOrCoupon } = useCheckout()
  if (!(appliedDiscountValue > 0)) return null
  const name = isVoucher ? ' Vale Compra' : hasVoucherOrCoupon ? 'Cupom' : 'Pontos'
  return (
    <ReviewCard title={`Desconto de ${name}`} changeLabel="Alterar forma de pagamento" onChange={goBackToPayment}>
      <ListRow
        icon={usesPoints ? <KudoraMark size={24} /> : <TicketPercent size={24} aria-hidden />}
        title={`Você utilizou ${usesPoints ? 'pontos' : isVoucher ? 'vale compra' : 'cupom de desconto'}`}
        text={`no valor de ${formatMoney(appliedDiscountValue)}`}
      />
    </ReviewCard>
  )
}
