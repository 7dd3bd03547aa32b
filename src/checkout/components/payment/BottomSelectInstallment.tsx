/*
 * Builds the bottom bar for the choice of instalments. Before a choice, it shows the first plan's
 * total beside the interest-free offer; afterwards, it shows the chosen plan's total and
 * instalments. Interest and discount are worked out from the plan on show, while the products'
 * value and the applied discount are based on the checkout's instalment price. The bar gets its
 * continue action only once a plan is chosen.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { getShownDiscount } from '../bottomCheckout/getShownDiscount'
import { BottomLine, BottomNote, BottomShipping, BottomTotals, BottomTotalValue } from '../bottomCheckout/totals'

/**
 * `plan` is undefined until the customer chooses one. The parent holds the choice.
 */
type Props = {
  plan: InstallmentsModel | undefined
  onContinue: () => unknown
}

export function BottomSelectInstallment({ plan, onContinue }: Props) {
  const checkout = useCheckout()
  const { installments, subTotalValueDeadline, totalValueDeadline } = checkout
  const { shippingCalculated, shippingValue, pickupSelected, establishmentPickup } = checkout
  const interestFreePlan = checkout.resumeOrderModel?.interestFreePlan
  // `installments` is empty while no totals are loaded, so `shownPlan` can be undefined even here.
  // That is why later reads use `?.` and fall back to 0.
  const shownPlan = plan ?? installments[0] // until the customer chooses a plan, the bar shows the price for a single payment
  const hasInterest = !!shownPlan?.valorJurosParcela
  // The plan's total already has its discount taken off, so the discount is added back before
  // comparing. With a price of 1000, a discount of 50 and a plan total of 1030, the interest is
  // 1030 + 50 - 1000 = 80. Without adding it back, the result would be 30.
  const interest = hasInterest ? shownPlan.valorTotal + shownPlan.valorDescontoParcela - totalValueDeadline : 0
  const appliedDiscount = getShownDiscount(checkout, { products: subTotalValueDeadline, total: totalValueDeadline })
  return (
    <CheckoutBar
      details={
        <BottomDetails
          productsValue={subTotalValueDeadline}
          appliedDiscount={appliedDiscount}
          discount={shownPlan?.valorDescontoParcela}
          interest={interest}
        />
      }
      shipping={
        <BottomShipping
          value={shippingCalculated && shippingValue >= 0 ? shippingValue : undefined}
          storeName={pickupSelected ? establishmentPickup?.name : undefined}
        />
      }
      voucherDiscount={appliedDiscount}
      buttonLabel="Continuar"
      onContinue={plan && onContinue}
    >
      {plan ? (
        <ChosenPlan plan={plan} isSamePrice={checkout.totalValue === totalValueDeadline} />
      ) : (
        <BottomTotals
          totalValue={shownPlan?.valorTotal ?? 0}
          totalValueDeadline={interestFreePlan?.total ?? installments.at(-1)?.valorTotal ?? 0}
          plan={interestFreePlan}
          cashNote="em 1x no cartão de crédito"
        />
      )}
    </CheckoutBar>
  )
}

/**
 * The note is highlighted if the cash total equals the total in instalments.
 */
const ChosenPlan = ({ plan, isSamePrice }: { plan: InstallmentsModel; isSamePrice: boolean }) => (
  <>
    <BottomLine label="Total">
      <BottomTotalValue value={plan.valorTotal} />
    </BottomLine>
    <BottomNote isHighlighted={isSamePrice}>{formatInstallments(plan)}</BottomNote>
  </>
)

/**
 * Three instalments with a percentage of 0 give "3x de", the amount and "sem juros"; with a
 * percentage above 0, the last words are left out. A single payment names no amount, because the
 * total above it already does.
 */
function formatInstallments({ quantidadeParcelas: count, valorParcela, porcentagemJurosParcela }: InstallmentsModel) {
  if (count === 1) return 'em 1x no cartão de crédito'
  const instalments = `${count}x de ${formatMoney(valorParcela)}`
  return porcentagemJurosParcela > 0 ? instalments : `${instalments} sem juros`
}
