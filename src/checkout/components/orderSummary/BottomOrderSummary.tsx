/*
 * Fills the bar at the bottom of the order summary from the checkout state: the total and how it
 * is paid, the possible points, and the details with products, discounts, interest and shipping.
 * It changes nothing itself; the button only calls `onOrder`. `CardPlan` words the payment of one
 * card and reads the checkout state on its own for the highlight.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { PaymentMethod } from '#/checkout/models/Payment'
import { Points } from '#/core/components/Points'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { formatMoney } from '#/core/utils/money'
import { BottomDetails } from '../bottomCheckout/BottomDetails'
import { CheckoutBar } from '../bottomCheckout/CheckoutBar'
import { getShownDiscount } from '../bottomCheckout/getShownDiscount'
import { BottomLine, BottomNote, BottomShipping, BottomTotalValue } from '../bottomCheckout/totals'
import styles from './orderSummary.module.css'

/**
 * 'C' is left out because cards are described one by one by `CardPlan`. A method added to
 * `PaymentMethod` won't compile until it gets a name here.
 */
const paymentMethodNames: Record<Exclude<PaymentMethod, 'C'>, string> = { B: 'boleto', PX: 'pix', CP: 'vale presente' }

type Props = {
  /** True while the order's new total is loading. */
  isBusy?: boolean
  /**
   * Called when the customer presses the button that places the order.
   */
  onOrder: () => unknown
}

export function BottomOrderSummary({ isBusy, onOrder }: Props) {
  const checkout = useCheckout()
  const { subTotalValueDeadline, totalValueDeadline, paymentType, paymentCards } = checkout
  const { shippingCalculated, shippingValue, pickupSelected, establishmentPickup } = checkout
  // One card with interest is enough for the interest to be worked out for the payment as a whole.
  const hasInterest = paymentCards.some(card => card.interestValueInstallments > 0)
  // `paymentInstallmentValue` is shown as a discount in the details, so it is added back before
  // comparing with the total. With a total of 100, a discount of 5 and 103 to pay, the interest is
  // 103 + 5 - 100 = 8. Without a card that charges interest, the result is forced to 0, so any
  // other difference between the totals is not presented as interest.
  const interest = hasInterest ? checkout.paymentTotalValue + checkout.paymentInstallmentValue - totalValueDeadline : 0
  return (
    <CheckoutBar
      details={
        <>
          <BottomDetails
            productsValue={subTotalValueDeadline}
            appliedDiscount={getShownDiscount(checkout, { products: subTotalValueDeadline, total: totalValueDeadline })}
            discount={checkout.paymentInstallmentValue}
            interest={interest}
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
      buttonLabel="Finalizar Compra"
      onContinue={onOrder}
      isBusy={isBusy}
    >
      <BottomLine label="Total">
        <BottomTotalValue value={checkout.paymentTotalValue} />
      </BottomLine>
      {paymentType === 'C'
        ? paymentCards.map(card => <CardPlan key={card.cardNumber} card={card} isOnlyCard={paymentCards.length === 1} />)
        : paymentType && <BottomNote>à vista no {paymentMethodNames[paymentType]}</BottomNote>}
      <div className={styles.points}>
        <Points kind="home" points={checkout.resumeOrderModel?.quantityTotalPossiblePoints ?? 0} />
      </div>
    </CheckoutBar>
  )
}

/**
 * Describes how one card is charged. The wording depends on whether it is the only card, because
 * with several the customer has to tell them apart.
 */
function CardPlan({ card, isOnlyCard }: { card: CreditCartModel; isOnlyCard: boolean }) {
  const { totalValue, totalValueDeadline } = useCheckout()
  const { installmentQuantity: count, installmentValue, cardNumber } = card
  // Only a sole card paid at once gets this text. If two cards share the order, one with a single
  // installment still reads "1x", followed by its amount and last four digits.
  if (isOnlyCard && count === 1) return <BottomNote>à vista no cartão de crédito</BottomNote>
  // The highlight compares two totals of the whole checkout, not of this card, so all cards are
  // highlighted or none.
  return (
    <BottomNote isHighlighted={totalValue === totalValueDeadline}>
      {count}x {formatMoney(installmentValue)}{' '}
      {isOnlyCard ? 'no cartão de crédito' : `em seu cartão final ${cardNumber.slice(-4)}`}
    </BottomNote>
  )
}
