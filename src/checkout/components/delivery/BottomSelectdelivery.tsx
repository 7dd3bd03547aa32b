import { useCheckout } from '#/appConfig/useScope'
import type { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { BottomShipping, BottomTotals } from '../bottomCheckout/totals'

/** What the order costs with the chosen delivery, and the way on. */
export function BottomSelectdelivery({ controller }: { controller: OrderSelectDeliveryController }) {
  const { subTotalValue, subTotalValueDeadline, totalGuaranteeValue, establishmentPickup } = useCheckout()
  const { isReady, isPickup, option, totals } = controller
  return (
    <CheckoutBar
      details={<BottomDetails products={subTotalValue} deadline={subTotalValueDeadline} />}
      shipping={
        <BottomShipping
          value={isReady ? totals.shipping : undefined}
          free={isPickup ? 'Retire Grátis' : undefined}
          store={establishmentPickup?.name}
        />
      }
      gross={subTotalValue + totalGuaranteeValue + totals.shipping}
      label="Continuar a compra"
      onContinue={isReady && (option || isPickup) ? controller.funcContinue : undefined}
    >
      <BottomTotals cash={totals.cash} deadline={totals.deadline} plan={totals.plan} />
    </CheckoutBar>
  )
}
