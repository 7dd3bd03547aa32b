import { PenLine } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import { Points } from '#/core/components/Points'
import { money } from '#/core/utils/money'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { BottomLine, BottomTotals } from '../bottomCheckout/totals'
import styles from './BottomCart.module.css'

/** What the cart costs, and the way on. */
export function BottomCart({ controller }: { controller: CartController }) {
  const checkout = useCheckout()
  return (
    <CheckoutBar
      details={
        <>
          <BottomDetails products={checkout.subTotalValue} deadline={checkout.subTotalValueDeadline} />
          <div className={styles.points}>
            <Points kind="home" points={checkout.resumeOrderModel?.quantityTotalPossiblePoints ?? 0} />
          </div>
        </>
      }
      shipping={<Shipping checkout={checkout} onShipping={controller.funcShip} />}
      gross={checkout.subTotalValue + checkout.totalGuaranteeValue + Math.max(0, checkout.shippingValue)}
      label="Continuar a compra"
      onContinue={controller.funcContinue}
      isBusy={controller.isSaving}
    >
      <BottomTotals
        cash={checkout.totalValue}
        deadline={checkout.totalValueDeadline}
        plan={checkout.resumeOrderModel?.interestFreePlan}
      />
    </CheckoutBar>
  )
}

function Shipping({ checkout, onShipping }: { checkout: CheckoutController; onShipping: () => void }) {
  const { pickupSelected, establishmentPickup } = checkout
  const price = shippingPrice(checkout)
  return (
    <BottomLine label="Frete">
      <button type="button" className={styles.shipping} data-is-amount={typeof price === 'number'} onClick={onShipping}>
        <span>
          {price !== 'Simular Frete' && <span className="sr-only">Alterar o frete: </span>}
          {typeof price === 'number' ? money(price) : price}
          {pickupSelected && establishmentPickup && price === 'Frete Grátis' && (
            <small>Retira - {establishmentPickup.name}</small>
          )}
        </span>
        <PenLine size={14} aria-hidden />
      </button>
    </BottomLine>
  )
}

function shippingPrice({ shippingCalculated, shippingSimulated, shippingValue }: CheckoutController) {
  const isKnown = shippingCalculated || shippingSimulated
  if (isKnown && shippingValue > 0) return shippingValue
  return isKnown ? 'Frete Grátis' : 'Simular Frete'
}
