/*
 * Shows the cart in one of several states: placeholders, products, an empty cart, or a notice that
 * replaces it while an order is being confirmed. `CartController` loads the items, while the
 * checkout's shared state supplies the products known so far and the `isConfirmingOrder` flag. The
 * top bar, the content and the bottom bar all take their form from these two sources.
 */
import { useEffect } from 'react'
import { scope } from '#/appConfig/scope'
import { useCheckout } from '#/appConfig/useScope'
import { BottomCart } from '#/checkout/components/cart/BottomCart'
import { CartDeliveries } from '#/checkout/components/cart/CartDeliveries'
import { CleanCart } from '#/checkout/components/cart/CleanCart'
import { FavoriteCart } from '#/checkout/components/cart/FavoriteCart'
import { WarningZunoCart } from '#/checkout/components/cart/WarningZunoCart'
import { CartController } from '#/checkout/controllers/cart/CartController'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import { preloadDialogsWhenIdle } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { preloadPagesWhenIdle } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import styles from './CartPage.module.css'

export function CartPage() {
  const page = usePageId()
  const controller = useController(() => new CartController(page))
  const { checkoutId, isConfirmingOrder, cartProducts } = useCheckout()
  // While this page lay beneath another one, the cart may have been changed or ordered there, so
  // coming back loads it again.
  useOnReturnToPage(controller.load)
  useEffect(() => {
    // The empty dependency list makes this run once per mount. The user is read from `scope` and
    // not through a hook, because only the value at that moment matters: the delivery step
    // requires signing in, so a guest will need the login page first.
    if (!scope.userController.user) preloadPagesWhenIdle('LoginPage')
    preloadPagesWhenIdle('OrderSelectDeliveryPage')
    preloadDialogsWhenIdle('QuantityLimitDialog')
  }, [])
  const { items, isLoading, isShowingPlaceholders, load } = controller
  // False during the confirmation even if `items` is still filled. This also takes away the
  // favourites button and the bottom bar, from which the cart could be ordered again.
  const hasItems = items.length > 0 && !isConfirmingOrder
  // The placeholder bar needs products that are already known; otherwise, an empty cart would show
  // a bar that vanishes after loading. The skeletons below follow the same list: 5 known lines
  // give 3 of them, and an empty list gives `undefined`, as `cartProducts[0]` doesn't exist.
  const isBarLoading = isShowingPlaceholders && cartProducts.length > 0

  return (
    <>
      <TopBar
        title={
          <>
            Carrinho
            {checkoutId !== null && <small className={styles.number}>{checkoutId}</small>}
          </>
        }
        actions={hasItems && <FavoriteCart products={items} />}
      />
      <main className={styles.page}>
        {isConfirmingOrder ? (
          <ConfirmingOrder isLoading={isLoading} onRetry={load} />
        ) : (
          <AsyncContent
            loader={controller}
            failureText="Não foi possível carregar o carrinho"
            showsRefusal
            skeleton={
              cartProducts[0] && cartProducts.slice(0, 3).map(line => <Skeleton key={line.idProduct} height={170} radius={12} />)
            }
          >
            {() =>
              hasItems ? (
                <>
                  <WarningZunoCart />
                  <CartDeliveries controller={controller} />
                </>
              ) : (
                <CleanCart />
              )
            }
          </AsyncContent>
        )}
      </main>
      {isBarLoading ? (
        <DefaultBottomContainerPay>
          <Skeleton height={200} />
        </DefaultBottomContainerPay>
      ) : (
        hasItems && <BottomCart controller={controller} />
      )}
    </>
  )
}

/**
 * Hides the cart until the app knows whether it was ordered, or gives up the search. Otherwise, the customer could change the cart
 * or order it twice.
 */
function ConfirmingOrder({ isLoading, onRetry }: { isLoading: boolean; onRetry: () => unknown }) {
  // This is drawn only while the order is unconfirmed, so an ended load means that the answer is
  // still open. Trying again runs the controller's `load`, which brings the spinner back.
  if (!isLoading) return <WithoutNetwork message="Ainda não conseguimos confirmar seu pedido" onRetry={onRetry} />
  return (
    <div className={styles.confirming}>
      <LoadWidget message="Estamos confirmando seu pedido" />
      <p>Não é preciso comprar de novo.</p>
    </div>
  )
}
