/*
 * Fills the bottom bar of the delivery step. Product values come from the checkout scope, while
 * shipping, totals and the customer's choice come from the controller. The discount is worked out
 * once and handed to both the details and the bar, so the two show the same amount.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { getShownDiscount } from '../bottomCheckout/getShownDiscount'
import { BottomShipping, BottomTotals } from '../bottomCheckout/totals'

export function BottomSelectdelivery({ controller }: { controller: OrderSelectDeliveryController }) {
  const checkout = useCheckout()
  const { subTotalValue, subTotalValueDeadline, establishmentPickup } = checkout
  const { canChooseDelivery, isPickup, selectedOption, totals } = controller
  const { shipping, cashPrice } = totals
  const appliedDiscount = getShownDiscount(checkout, { products: subTotalValue, shipping, total: cashPrice })
  // Picking up in a store needs no selected option, but `canChooseDelivery` must hold in both
  // cases. Until this is true the bar gets no `onContinue` handler, so `continueToPayment` can't
  // be reached from here.
  const isDeliveryChosen = canChooseDelivery && (isPickup || !!selectedOption)
  return (
    <CheckoutBar
      details={
        <BottomDetails
          productsValue={subTotalValue}
          valueInInstallments={subTotalValueDeadline}
          appliedDiscount={appliedDiscount}
        />
      }
      shipping={
        <BottomShipping
          value={canChooseDelivery ? shipping : undefined}
          freeText={isPickup ? 'Retire Grátis' : undefined}
          storeName={establishmentPickup?.name}
        />
      }
      voucherDiscount={appliedDiscount}
      buttonLabel="Continuar a compra"
      onContinue={isDeliveryChosen ? controller.continueToPayment : undefined}
    >
      <BottomTotals totalValue={cashPrice} totalValueDeadline={totals.priceInInstalments} plan={totals.plan} />
    </CheckoutBar>
  )
}
