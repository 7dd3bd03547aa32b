/*
 * Shows the order's totals and the continue button below the extended warranty choices. The
 * figures are read from the checkout, while the warranty controller only supplies the saving state
 * and the action of the button. The totals sit in a live region that is read out as a whole, so a
 * new warranty choice is announced with its full context.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { ExtendedWarrantyController } from '#/checkout/controllers/cart/ExtendedWarrantyController'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { formatMoney } from '#/core/utils/money'
import { BottomTotalValue } from '../bottomCheckout/totals'
import styles from './BottomExtendedWarranty.module.css'

export function BottomExtendedWarranty({ controller }: { controller: ExtendedWarrantyController }) {
  const { totalValue, totalValueDeadline, resumeOrderModel } = useCheckout()
  // Undefined without an order summary or without an interest-free plan; the instalment part is
  // then left out and both totals stay. A plan with count 10 and value 50 reads as 10x of 50.
  const plan = resumeOrderModel?.interestFreePlan
  return (
    <DefaultBottomContainerPay>
      {/* `aria-busy` must be on another element than `aria-live`, otherwise a screen reader never reads out the new total */}
      <div aria-live="polite" aria-atomic>
        <div className={styles.figures} aria-busy={controller.isSaving}>
          <p>Subtotal:</p>
          <p>
            <BottomTotalValue value={totalValue} /> <b>à vista</b>
          </p>
          <p>
            ou <b>{formatMoney(totalValueDeadline)}</b>
            {plan && (
              <>
                {' '}
                em até{' '}
                <b>
                  {plan.count}x de {formatMoney(plan.value)} sem juros
                </b>
              </>
            )}
          </p>
        </div>
      </div>
      <ButtonBackgroundColorWidget tone="purchase" onClick={controller.onContinue}>
        Continuar
      </ButtonBackgroundColorWidget>
    </DefaultBottomContainerPay>
  )
}
