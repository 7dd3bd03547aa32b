import { useCheckout } from '#/appConfig/useScope'
import type { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { BottomShipping, BottomTotals } from '../bottomCheckout/totals'

export function BottomSelectdelivery({ controller }: { controller: OrderSelectDeliveryController }) {
  const { subTotalValue, subTotalValueDeadline, totalGuaranteeValue, establishmentPickup } = useCheckout()
  const { canChooseDelivery, isPickup, selectedOption, totals } = controller
  const isDeliveryChosen = canChooseDelivery && (isPickup || !!selectedOption)
  return (
    <CheckoutBar
      details={<BottomDetails productsValue={subTotalValue} valueInInstallments={subTotalValueDeadline} />}
      shipping={
        <BottomShipping
          value={canChooseDelivery ? totals.shipping : undefined}
          freeText={isPickup ? 'Retire Grátis' : undefined}
          storeName={establishmentPickup?.name}
        />
      }
      maxDiscount={subTotalValue + totalGuaranteeValue + totals.shipping}
      buttonLabel="Continuar a compra"
      onContinue={isDeliveryChosen ? controller.continueToPayment : undefined}
    >
      <BottomTotals totalValue={totals.cashPrice} totalValueDeadline={totals.priceInInstalments} plan={totals.plan} />
    </CheckoutBar>
  )
}
