/*
 * Puts together the bottom bar of the payment step from two sources: the checkout supplies the
 * amounts, and the controller supplies the actions and tells which way of paying is still
 * possible. First it settles whether cash or instalment prices are shown, then it passes that same
 * choice to the details, the discount and the total. The links for coupons and points form a
 * component of their own, which reads the checkout again and leaves each change to the controller.
 */
import { Info } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { useCheckout } from '#/appConfig/useScope'
import type { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { getShownDiscount } from '../bottomCheckout/getShownDiscount'
import { BottomShipping, BottomTotals } from '../bottomCheckout/totals'
import styles from './BottomPayment.module.css'

type Props = {
  controller: OrderPaymentController
  user: UserModel
}

/** The bottom bar of the payment step. It has a button only if a voucher covers the whole order, so that no payment is needed. */
export function BottomPayment({ controller, user }: Props) {
  const checkout = useCheckout()
  const { subTotalValue, subTotalValueDeadline, totalValue, totalValueDeadline } = checkout
  const { shippingValue, shippingCalculated, pickupSelected, establishmentPickup } = checkout
  const { isCardRequired } = controller
  // The `Deadline` amounts are the price in instalments, the others the cash price. With 900 in
  // cash and 1000 in instalments, the bar shows 1000 if a card is required. Otherwise it shows
  // 900, and the details also get the 1000 as `valueInInstallments`.
  const shownProductsValue = isCardRequired ? subTotalValueDeadline : subTotalValue
  // Must follow the same condition as the products' value, because `getShownDiscount` gets both
  // amounts together. Mixing a cash price with an instalment price would make them incomparable.
  const shownTotal = isCardRequired ? totalValueDeadline : totalValue
  return (
    <CheckoutBar
      links={<DiscountLinks controller={controller} user={user} />}
      details={
        <>
          <BottomDetails
            productsValue={shownProductsValue}
            valueInInstallments={isCardRequired ? undefined : subTotalValueDeadline}
            appliedDiscount={getShownDiscount(checkout, { products: shownProductsValue, total: shownTotal })}
            showsDiscountRules
          />
          <hr />
          <BottomShipping
            value={shippingCalculated && shippingValue > 0 ? shippingValue : 0}
            freeText={pickupSelected ? 'Retire Grátis' : undefined}
            storeName={pickupSelected ? establishmentPickup?.name : undefined}
          />
        </>
      }
      buttonLabel={controller.isCoveredByVoucher ? 'Continuar a compra' : undefined}
      onContinue={controller.continueWithVoucher}
      isBusy={controller.isLoading || !!controller.failure}
    >
      <BottomTotals
        totalValue={shownTotal}
        totalValueDeadline={totalValueDeadline}
        plan={checkout.resumeOrderModel?.interestFreePlan}
      />
    </CheckoutBar>
  )
}

/**
 * Offers to add or remove a coupon or voucher, and to use or remove points. Both labels depend on
 * what the checkout has in use now, and each button calls one controller method for both
 * directions.
 */
function DiscountLinks({ controller, user }: Props) {
  const { hasVoucherOrCoupon, usesPoints } = useCheckout()
  // Points can't be combined with a coupon or voucher, so the offer to use them disappears while
  // one is applied. It also needs the app's setting, and a user who isn't flagged.
  const canUsePoints = Data.appConfig.showUseKudora && !hasVoucherOrCoupon && !user.bitFraudster
  // Points in use can always be removed, for example if they were applied on the store's site.
  const isPointsLinkVisible = usesPoints || canUsePoints
  return (
    <div className={styles.links}>
      <span>
        <button type="button" onClick={controller.addOrRemoveCoupon}>
          {hasVoucherOrCoupon ? 'Remover Cupom ou Vale' : 'Tem Cupom ou Vale?'}
        </button>
        {!hasVoucherOrCoupon && (
          <button type="button" className={styles.rules} onClick={() => void push('CouponRulesPage')}>
            <Info size={14} aria-hidden />
            ver regras
          </button>
        )}
      </span>
      {isPointsLinkVisible && (
        <button type="button" onClick={controller.confirmAndSwitchPoints}>
          {usesPoints ? 'Remover Pontos' : 'Utilizar Pontos'}
        </button>
      )}
    </div>
  )
}
