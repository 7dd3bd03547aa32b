/*
 * Draws the bar at the bottom of the cart with the totals, the discount, the freight and the
 * button that continues the purchase. The amounts come from the shared checkout controller, while
 * the actions and the saving state come from the cart controller passed in. `Shipping` asks
 * `getShippingPriceOrText` for either an amount or a text and picks its wording from the type of
 * that result.
 */
import { PenLine } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import { Points } from '#/core/components/Points'
import { formatMoney } from '#/core/utils/money'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { getShownDiscount } from '../bottomCheckout/getShownDiscount'
import { BottomLine, BottomTotals } from '../bottomCheckout/totals'
import styles from './BottomCart.module.css'

/**
 * The button is busy while the cart is saving or while the checkout's totals are not fresh, so
 * both conditions have to clear before it is shown as ready. `funcShip` and `funcContinue` are
 * handed over as bare functions and have to work without their controller as `this`.
 */
export function BottomCart({ controller }: { controller: CartController }) {
  const checkout = useCheckout()
  const { subTotalValue, subTotalValueDeadline, totalValue } = checkout
  // Worked out once and used twice, in the details and as the voucher discount, so the two places
  // can't show different amounts.
  const appliedDiscount = getShownDiscount(checkout, { products: subTotalValue, total: totalValue })
  return (
    <CheckoutBar
      details={
        <>
          <BottomDetails
            productsValue={subTotalValue}
            valueInInstallments={subTotalValueDeadline}
            appliedDiscount={appliedDiscount}
          />
          <div className={styles.points}>
            <Points kind="home" points={checkout.resumeOrderModel?.quantityTotalPossiblePoints ?? 0} />
          </div>
        </>
      }
      shipping={<Shipping checkout={checkout} onShipping={controller.funcShip} />}
      voucherDiscount={appliedDiscount}
      buttonLabel="Continuar a compra"
      onContinue={controller.funcContinue}
      isBusy={controller.isSaving || !checkout.areTotalsFresh}
    >
      <BottomTotals
        totalValue={totalValue}
        totalValueDeadline={checkout.totalValueDeadline}
        plan={checkout.resumeOrderModel?.interestFreePlan}
      />
    </CheckoutBar>
  )
}

function Shipping({ checkout, onShipping }: { checkout: CheckoutController; onShipping: () => void }) {
  const { pickupSelected, establishmentPickup } = checkout
  const price = getShippingPriceOrText(checkout)
  // The store's name is shown only if pickup is selected and the freight is known to be free. The
  // text compared here must stay identical to the one that `getShippingPriceOrText` returns.
  const pickupStore = pickupSelected && price === 'Frete Grátis' ? establishmentPickup : null
  return (
    <BottomLine label="Frete">
      <button type="button" className={styles.shipping} data-is-amount={typeof price === 'number'} onClick={onShipping}>
        <span>
          {price !== 'Simular Frete' && <span className="sr-only">Alterar o frete: </span>}
          {typeof price === 'number' ? formatMoney(price) : price}
          {pickupStore && <small>Retira - {pickupStore.name}</small>}
        </span>
        <PenLine size={14} aria-hidden />
      </button>
    </BottomLine>
  )
}

/**
 * Returns a number only if there is something to pay: a known value of 12.5 gives 12.5, a known 0
 * gives 'Frete Grátis'. `Shipping` relies on this to decide whether to format money.
 */
function getShippingPriceOrText({ shippingCalculated, shippingSimulated, shippingValue }: CheckoutController) {
  const isKnown = shippingCalculated || shippingSimulated
  // Has to come before the look at the value, because a freight that is not known yet could
  // otherwise be shown as free.
  if (!isKnown) return 'Simular Frete'
  return shippingValue > 0 ? shippingValue : 'Frete Grátis'
}
