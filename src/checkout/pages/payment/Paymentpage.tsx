/*
 * Offers the ways to pay for the cart: PIX, billet, a new card or a saved one. One
 * `OrderPaymentController` is shared by the payment cards and the bottom bar, while the cart's
 * contents and the veil's state come from the checkout. The saved cards are read from the user,
 * and the controller supplies the loading state, the failure and the retry for them. While it is
 * open, the page also watches whether there is still a cart to pay for.
 */
import { useEffect } from 'react'
import { Data } from '#/appConfig/Data'
import { useCheckout } from '#/appConfig/useScope'
import { BottomPayment } from '#/checkout/components/payment/BottomPayment'
import { CardPaymentBillet } from '#/checkout/components/payment/CardPaymentBillet'
import { CardPaymentCards } from '#/checkout/components/payment/CardPaymentCards'
import { CardPaymentNewCard } from '#/checkout/components/payment/CardPaymentNewCard'
import { CardPaymentPix } from '#/checkout/components/payment/CardPaymentPix'
import { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { preloadDialogsWhenIdle } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage, preloadPagesWhenIdle, stack } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'

export const Paymentpage = () => (
  <RequireSignIn title="Como você prefere pagar ?" subject="suas formas de pagamento">
    {user => <Payment user={user} />}
  </RequireSignIn>
)

function Payment({ user }: { user: UserModel }) {
  const page = usePageId()
  const controller = useController(() => new OrderPaymentController())
  const { cartProducts, isConfirmingOrder, marketplaceItemsCount, loading } = useCheckout()
  const { bitMktplacePix, bitMktplaceBoleto } = Data.genericConfig
  // A product of another seller makes PIX and billet depend on a setting each. If `bitMktplacePix`
  // is false and `bitMktplaceBoleto` is true, the customer sees billet and new card but no PIX.
  // Without such a product, both settings are ignored.
  const hasMarketplaceItems = marketplaceItemsCount > 0
  const { isLoading, failure, load, reloadOrGoBackToChangedStep } = controller
  useOnReturnToPage(reloadOrGoBackToChangedStep)
  useEffect(() => {
    preloadPagesWhenIdle('NewCardPage', 'OrderSummaryPage')
    preloadDialogsWhenIdle('BottomDialogDiscount', 'WarningChangeShippingMethod', 'AboveCashTotal')
  }, [])
  // If the cart was ordered or emptied on another page, go back to the cart's page, which shows the customer what happened.
  useEffect(() => {
    // The effect has no dependency list, so it runs after every render and also notices a cart
    // that was emptied while this page was covered. The comparison with the top of the stack keeps
    // the page from closing while another one, such as the order's summary, lies above it.
    const isCartGone = !cartProducts.length || isConfirmingOrder
    if (stack.top?.id === page && isCartGone) closePage(page)
  })

  return (
    <>
      <main className="cards">
        <AsyncContent loader={{ value: user.cards, isLoading, failure, load }} showsRefusal>
          {cards => (
            <>
              <Panel isPadded={false}>
                {(!hasMarketplaceItems || bitMktplacePix) && <CardPaymentPix controller={controller} />}
                {(!hasMarketplaceItems || bitMktplaceBoleto) && <CardPaymentBillet controller={controller} />}
                <CardPaymentNewCard controller={controller} />
              </Panel>
              <CardPaymentCards controller={controller} cards={cards} />
            </>
          )}
        </AsyncContent>
      </main>
      <BottomPayment controller={controller} user={user} />
      {loading && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}
