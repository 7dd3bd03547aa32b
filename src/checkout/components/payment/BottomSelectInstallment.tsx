import { useCheckout } from '#/appConfig/useScope'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { money } from '#/core/utils/money'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { BottomLine, BottomNote, BottomShipping, BottomTotals, BottomTotalValue } from '../bottomCheckout/totals'

type Props = {
  /** None before the customer has chosen. */
  plan: InstallmentsModel | undefined
  onContinue: () => unknown
}

/** What the order costs in the chosen plan. */
export function BottomSelectInstallment({ plan, onContinue }: Props) {
  const checkout = useCheckout()
  const { installments, shippingCalculated, shippingValue, pickupSelected, establishmentPickup } = checkout
  const longest = checkout.resumeOrderModel?.interestFreePlan
  return (
    <CheckoutBar
      details={
        <BottomDetails
          products={checkout.subTotalValueDeadline}
          discount={plan?.valorDescontoParcela}
          interest={plan?.valorJurosParcela && plan.valorTotal + plan.valorDescontoParcela - checkout.totalValueDeadline}
        />
      }
      shipping={
        <BottomShipping
          value={shippingCalculated && shippingValue >= 0 ? shippingValue : undefined}
          store={pickupSelected ? establishmentPickup?.name : undefined}
        />
      }
      label="Continuar"
      onContinue={plan && onContinue}
    >
      {plan ? (
        <ChosenPlan plan={plan} isSamePrice={checkout.totalValue === checkout.totalValueDeadline} />
      ) : (
        <BottomTotals
          cash={installments[0]?.valorTotal ?? 0}
          deadline={longest?.total ?? 0}
          plan={longest}
          note="em 1x no cartão de crédito"
        />
      )}
    </CheckoutBar>
  )
}

const ChosenPlan = ({ plan, isSamePrice }: { plan: InstallmentsModel; isSamePrice: boolean }) => (
  <>
    <BottomLine label="Total">
      <BottomTotalValue value={plan.valorTotal} />
    </BottomLine>
    <BottomNote isGood={isSamePrice}>
      {plan.quantidadeParcelas === 1
        ? 'em 1x no cartão de crédito'
        : `${plan.quantidadeParcelas}x de ${money(plan.valorParcela)}${plan.porcentagemJurosParcela > 0 ? '' : ' sem juros'}`}
    </BottomNote>
  </>
)
