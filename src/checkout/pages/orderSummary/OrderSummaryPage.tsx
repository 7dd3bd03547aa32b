/*
 * Shows the whole purchase once more and sends the order. The review reads the cart, the totals
 * and the pickup from the shared checkout state, while an `OrderSummaryController` of its own
 * loads details and runs the order. `finishOrder` starts from the bottom bar; veils then cover the
 * page while the order is being sent and while the bank's answer is awaited. When the countdown
 * ends, the result opens and the checkout is reset.
 */
import { useEffect } from 'react'
import { Data } from '#/appConfig/Data'
import { useCheckout } from '#/appConfig/useScope'
import { BottomOrderSummary } from '#/checkout/components/orderSummary/BottomOrderSummary'
import { CardAddressChecked } from '#/checkout/components/orderSummary/CardAddressChecked'
import { CardCompanyChecked } from '#/checkout/components/orderSummary/CardCompanyChecked'
import { CardDiscountChecked } from '#/checkout/components/orderSummary/CardDiscountChecked'
import { CardEstablishmentPickupChecked } from '#/checkout/components/orderSummary/CardEstablishmentPickupChecked'
import { CardInfoResume } from '#/checkout/components/orderSummary/CardInfoResume'
import { CardNfeChecked } from '#/checkout/components/orderSummary/CardNfeChecked'
import { CardPaymentChecked } from '#/checkout/components/orderSummary/CardPaymentChecked'
import { OrderedProducts } from '#/checkout/components/orderSummary/OrderedProducts'
import { OrderSummaryController } from '#/checkout/controllers/orderSummary/OrderSummaryController'
import { useController } from '#/core/ChangeNotifier'
import { CardLuckyNumbers } from '#/core/components/CardLuckyNumbers'
import { CountDownTimer } from '#/core/components/CountDownTimer'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { closePage, preloadPagesWhenIdle, stack } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './OrderSummaryPage.module.css'

export const OrderSummaryPage = () => (
  <RequireSignIn title="Revise sua compra" subject="sua compra">
    {user => <Review user={user} />}
  </RequireSignIn>
)

function Review({ user }: { user: UserModel }) {
  const page = usePageId()
  const controller = useController(() => new OrderSummaryController(page, user.idClient))
  const { cartProducts, resumeOrderModel, pickupSelected } = useCheckout()
  const {
    isOrdering,
    isWaitingForBank,
    isLoading,
    luckyNumber,
    loadDetailsAndCheckPickup,
    finishOrder,
    reloadTotalsAndCheckOrder,
    openResultAndResetCheckout,
  } = controller
  const { isPerson } = user
  // The handler answers true while an order is being sent or the bank is awaited, the two phases
  // in which leaving would lose track of the order.
  useBackHandler(() => isOrdering || isWaitingForBank)
  // The customer may have changed the invoice data or other parts of the purchase on a page above
  // this one, so the totals are loaded again.
  useOnReturnToPage(reloadTotalsAndCheckOrder)
  // The loader is a dependency, so it has to stay the same function between renders, or the
  // details would be loaded again and again.
  useEffect(() => {
    loadDetailsAndCheckPickup()
    preloadPagesWhenIdle('FinishOrderPage')
  }, [loadDetailsAndCheckPickup])
  // If the cart was ordered or emptied elsewhere, close this page. The steps below do the same, so the cart's page appears.
  useEffect(() => {
    // There is no dependency list, so this is checked after every render. Placing an order empties
    // the cart too, hence the test of `isOrdering`; and a page that lies below another one must
    // not close itself.
    const isCartGone = !cartProducts.length && !isOrdering
    if (stack.top?.id === page && isCartGone) closePage(page)
  })

  // A company gets a card with its own data instead of the address, and no invoice card, since its
  // invoice is made out to the company anyway. Of the two veils, `isOrdering` wins if both flags
  // are set.
  return (
    <>
      <main className="cards">
        <p className={styles.greeting}>
          <b>{user.firstName}</b>, revise sua compra e finalize seu pedido.
        </p>
        {resumeOrderModel && (
          <Panel isPadded={false}>
            <OrderedProducts products={resumeOrderModel.items} />
          </Panel>
        )}
        {pickupSelected && <CardEstablishmentPickupChecked />}
        {isPerson ? <CardAddressChecked user={user} /> : <CardCompanyChecked user={user} />}
        <CardPaymentChecked />
        <CardDiscountChecked />
        {isPerson && <CardNfeChecked />}
        <CardInfoResume />
        <CardLuckyNumbers count={luckyNumber} />
      </main>
      <BottomOrderSummary isBusy={isLoading} onOrder={finishOrder} />
      {isOrdering ? (
        <LoadWidget isVeil message="Estamos quase lá ..." />
      ) : (
        isWaitingForBank && (
          <div className={styles.veil}>
            <CountDownTimer isPayment seconds={Data.genericConfig.tempoRetornoSocketCartao} onEnd={openResultAndResetCheckout} />
          </div>
        )
      )}
    </>
  )
}
