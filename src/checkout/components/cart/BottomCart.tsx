import { PenLine } from 'lucide-react'
import { useState } from 'react'
import { scope } from '#/appConfig/scope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import { Points } from '#/core/components/Points'
import { money } from '#/core/utils/money'
import { BottomPullArrowButton } from '../bottomCheckout/BottomPullArrowButton'
import { DefaultBottomContainerPay } from '../bottomCheckout/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '../bottomCheckout/DefaultButtonBuy'
import {
  BottomKudoraInformation,
  BottomLine,
  BottomQtdInstallments,
  BottomQtdValueProducts,
  BottomSubTotalValueDeadline,
  BottomTotalValue,
  BottomTotalValueDeadline,
} from '../bottomCheckout/totals'
import styles from './BottomCart.module.css'

/** What the cart costs, and the way on. */
export function BottomCart({ controller }: { controller: CartController }) {
  const [isExpanded, setExpanded] = useState(false)
  const { checkoutController: checkout } = scope
  const { totalValue, totalValueDeadline } = checkout
  const installments = !!checkout.resumeOrderModel?.maximumNumberOfInstallments && {
    count: checkout.maximumNumberOfInstallments,
    value: checkout.maximumNumberOfInterestFreeInstallments,
  }
  const isPma = totalValue === totalValueDeadline

  return (
    <DefaultBottomContainerPay>
      <BottomPullArrowButton isExpanded={isExpanded} onClick={() => setExpanded(!isExpanded)} />
      <div className={styles.figures} aria-busy={controller.isSaving}>
        {isExpanded && <Products checkout={checkout} isPma={isPma} />}
        <Shipping checkout={checkout} onShipping={controller.funcShip} />
        {isExpanded && checkout.isVoucher && (
          <>
            <hr />
            <BottomLine label="Vale Compra">
              <b>- {money(checkout.appliedDiscountValue)}</b>
            </BottomLine>
          </>
        )}
        <hr />
        <div className={styles.totals} aria-live="polite">
          <BottomLine label="Total">
            <BottomTotalValue value={totalValue} />
          </BottomLine>
          {!isPma && (
            <>
              <p className={styles.cash}>à vista no pix ou boleto</p>
              <BottomTotalValueDeadline value={totalValueDeadline} />
            </>
          )}
          {installments && <BottomQtdInstallments {...installments} highlight={isPma} />}
        </div>
      </div>
      <DefaultButtonBuy text="Continuar a compra" onPressed={controller.funcContinue} />
    </DefaultBottomContainerPay>
  )
}

function Products({ checkout, isPma }: { checkout: CheckoutController; isPma: boolean }) {
  const { appliedDiscountValue, totalGuaranteeValue, warrantyItemsQuantity } = checkout
  return (
    <>
      <BottomQtdValueProducts count={checkout.totalQuantity} value={checkout.subTotalValue} />
      {!isPma && <BottomSubTotalValueDeadline value={checkout.subTotalValueDeadline} />}
      {appliedDiscountValue > 0 && !checkout.isVoucher && (
        <BottomLine
          label={
            checkout.hasVoucherOrCoupon ? (
              'Cupom de Desconto'
            ) : (
              <>
                Kudora <BottomKudoraInformation />
              </>
            )
          }
        >
          <b>- {money(appliedDiscountValue)}</b>
        </BottomLine>
      )}
      {totalGuaranteeValue > 0 && (
        <BottomLine label={`Garantia estendida${warrantyItemsQuantity < 1 ? '' : ` (${warrantyItemsQuantity})`}`}>
          <b>{money(totalGuaranteeValue)}</b>
        </BottomLine>
      )}
      <div className={styles.points}>
        <Points kind="home" points={checkout.resumeOrderModel?.quantityTotalPossiblePoints ?? 0} />
      </div>
      <hr />
    </>
  )
}

function Shipping({ checkout, onShipping }: { checkout: CheckoutController; onShipping: () => void }) {
  const { pickupSelected, establishmentPickup } = checkout
  const price = shippingPrice(checkout)
  return (
    <BottomLine label="Frete">
      <button type="button" className={styles.shipping} data-is-amount={typeof price === 'number'} onClick={onShipping}>
        <span>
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

function shippingPrice({ shippingCalculated, shippingSimulated, shippingValue, deliveryOptionSelected }: CheckoutController) {
  const isKnown = shippingCalculated || shippingSimulated
  if (isKnown && shippingValue > 0) return shippingValue
  if (shippingCalculated && !deliveryOptionSelected) return 'Não selecionado'
  return isKnown ? 'Frete Grátis' : 'Simular Frete'
}
