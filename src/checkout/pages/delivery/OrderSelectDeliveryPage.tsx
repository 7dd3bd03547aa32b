/*
 * Lets a signed-in customer choose where and how the order is delivered, as the step between the
 * cart and the payment. `OrderSelectDeliveryController` loads the options and saves the choice,
 * and its flags decide which parts of the page are drawn. The checkout's shared state tells
 * whether there is still a cart to deliver; if not, the page closes itself.
 */
import { Plus } from 'lucide-react'
import { useEffect } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { BottomSelectdelivery } from '#/checkout/components/delivery/BottomSelectdelivery'
import { DestinationCard } from '#/checkout/components/delivery/DestinationCard'
import { SelectDeliveryOptions } from '#/checkout/components/delivery/SelectDeliveryOptions'
import { openNewDestinationForm } from '#/checkout/controllers/delivery/destination'
import { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { useController } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { preloadDialogsWhenIdle } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage, preloadPagesWhenIdle, stack } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './OrderSelectDeliveryPage.module.css'

/**
 * The controller is created in `Delivery`, which needs a `user`, so nothing is loaded for a guest.
 */
export const OrderSelectDeliveryPage = () => (
  <RequireSignIn title="Opção de entrega" subject="suas opções de entrega">
    {user => <Delivery user={user} />}
  </RequireSignIn>
)

function Delivery({ user }: { user: UserModel }) {
  const page = usePageId()
  const controller = useController(() => new OrderSelectDeliveryController(page))
  const { cartProducts, isConfirmingOrder } = useCheckout()
  // Coming back calls `reloadIfOutdated` and not `load`, which the retry button uses, so options
  // that still hold needn't be fetched again.
  useOnReturnToPage(controller.reloadIfOutdated)
  useEffect(() => {
    // Runs once per mount and fetches the code of the next page and of two dialogs ahead of time,
    // so that they open without a wait.
    preloadPagesWhenIdle('Paymentpage')
    preloadDialogsWhenIdle('WithdrawalModal', 'AppAlertExceptionFreeShip')
  }, [])
  // If the cart was ordered or emptied on another page, this step leads back to the cart's page, which shows what happened.
  useEffect(() => {
    // The effect has no dependency list, so it checks after each render. `stack.top` isn't React
    // state, and a list of dependencies couldn't tell when it changes.
    const isCartGone = !cartProducts.length || isConfirmingOrder
    // Closes the page only while it is on top. Beneath another page, such as the payment page, it
    // stays where it is and doesn't disturb what the customer sees.
    if (stack.top?.id === page && isCartGone) closePage(page)
  })
  // The bottom bar depends on `isLoading` alone, so it is also drawn when loading has failed and
  // the retry button shows. `isSaving` lays a veil over the page instead of replacing its content,
  // which keeps the choice in view.
  const { isLoading, canChooseDelivery, isSaving, canRetryLoading } = controller
  // Customers who aren't persons add another company instead of another address. Here this changes
  // only the button's text, while `openNewDestinationForm` gets the whole `user`.
  const { isPerson } = user

  return (
    <>
      <main className="cards" aria-busy={isLoading}>
        <DestinationCard user={user} isLoading={isLoading} />
        <button type="button" className={styles.add} onClick={() => openNewDestinationForm(user)}>
          <Plus size={18} aria-hidden />
          {isPerson ? 'Adicionar um novo endereço' : 'Adicionar uma nova empresa'}
        </button>
        {isLoading && (
          <>
            <Skeleton width={200} height={20} />
            <Skeleton height={150} />
            <Skeleton height={90} />
          </>
        )}
        {canChooseDelivery && <SelectDeliveryOptions controller={controller} />}
        {canRetryLoading && (
          <ButtonBackgroundColorWidget height={56} onClick={controller.load}>
            Tentar novamente
          </ButtonBackgroundColorWidget>
        )}
      </main>
      {isLoading ? (
        <DefaultBottomContainerPay>
          <Skeleton height={172} />
        </DefaultBottomContainerPay>
      ) : (
        <BottomSelectdelivery controller={controller} />
      )}
      {isSaving && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}
