import { useCheckout } from '#/appConfig/useScope'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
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
          productsValue={checkout.subTotalValueDeadline}
          discount={plan?.valorDescontoParcela}
          interest={plan?.valorJurosParcela && plan.valorTotal + plan.valorDescontoParcela - checkout.totalValueDeadline}
        />
      }
      shipping={
        <BottomShipping
          value={shippingCalculated && shippingValue >= 0 ? shippingValue : undefined}
          storeName={pickupSelected ? establishmentPickup?.name : undefined}
        />
      }
      buttonLabel="Continuar"
      onContinue={plan && onContinue}
    >
      {plan ? (
        <ChosenPlan plan={plan} isSamePrice={checkout.totalValue === checkout.totalValueDeadline} />
      ) : (
        <BottomTotals
          totalValue={installments[0]?.valorTotal ?? 0}
          totalValueDeadline={longest?.total ?? 0}
          plan={longest}
          cashNote="em 1x no cartão de crédito"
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
    <BottomNote isHighlighted={isSamePrice}>
      {plan.quantidadeParcelas === 1
        ? 'em 1x no cartão de crédito'
        : `${plan.quantidadeParcelas}x de ${formatMoney(plan.valorParcela)}${plan.porcentagemJurosParcela > 0 ? '' : ' sem juros'}`}
    </BottomNote>
  </>
)
