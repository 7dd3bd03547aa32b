/*
 * Shows a signed-in customer's orders with a filter, tiles that open and close, and a button for
 * more. `OrdersPage` starts preloading at once, while `Orders` has to wait until `RequireSignIn`
 * hands over the user. `Orders` then passes the user, the order number from the address and the
 * preloaded result to one `OrderController`. The filter, the list and the button share that
 * controller, so what one of them changes is read by the others.
 */
import { ChevronsDown, Package } from 'lucide-react'
import { useState } from 'react'
import { OrdersFilter } from '#/checkout/components/orders/OrdersFilter'
import { OrderTile } from '#/checkout/components/orders/OrderTile'
import { OrderController, preloadOrders } from '#/checkout/controllers/orders/OrderController'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage, KeepShopping } from '#/core/components/EmptyPage'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { Menu } from '#/routes/Menu'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './OrdersPage.module.css'
import type { OrdersPages } from './table'

type Params = OrdersPages['OrdersPage']

/** Lists the customer's orders, the latest first. The order with the number `orderCode` is expanded, by default the latest one. */
export function OrdersPage({ orderCode }: Params) {
  // `useState` gets the function itself, so React calls it at the first render and keeps the
  // result. Writing `preloadOrders()` here would call it again at each render.
  const [preloaded] = useState(preloadOrders)
  return (
    <>
      <RequireSignIn title="Meus Pedidos" subject="seus pedidos" skeleton={<div className="cards">{loadingRows}</div>}>
        {user => <Orders user={user} orderCode={orderCode} preloaded={preloaded} />}
      </RequireSignIn>
      <Menu />
    </>
  )
}

/**
 * A tile counts as linked only if it isn't the first. With the orders 30, 20 and 10, the
 * `orderCode` '20' marks the second tile, but '30' marks none. The id is turned into a string
 * because `orderCode` is a string.
 */
function Orders({ user, orderCode, preloaded }: Params & { user: UserModel; preloaded: ReturnType<typeof preloadOrders> }) {
  const controller = useController(() => new OrderController(user, orderCode, preloaded))
  // `toggleOrderDetails` and `loadMore` are handed on without the controller, so they must work
  // when called on their own.
  const { orders, openOrderId, toggleOrderDetails, failure, hasMore, loadMore } = controller
  return (
    <main className="cards">
      <OrdersFilter controller={controller} companies={user.companies} />
      <AsyncContent loader={controller} showsRefusal skeleton={loadingRows}>
        {() => (
          <>
            {orders.length ? (
              <ul className={styles.orders}>
                {orders.map((order, i) => (
                  <OrderTile
                    key={order.id}
                    order={order}
                    isOpen={order.id === openOrderId}
                    isLinkedOrder={i > 0 && String(order.id) === orderCode}
                    onToggle={toggleOrderDetails}
                  />
                ))}
              </ul>
            ) : (
              <WithoutOrders />
            )}
            {hasMore && !failure && (
              <ButtonOutilneWidget className={styles.more} height={44} width={160} onClick={loadMore}>
                <ChevronsDown size={20} aria-hidden />
                VER MAIS
              </ButtonOutilneWidget>
            )}
          </>
        )}
      </AsyncContent>
    </main>
  )
}

const loadingRows = [1, 2, 3, 4, 5, 6, 7, 8].map(order => <Skeleton key={order} height={72} radius="var(--radius)" />)

const WithoutOrders = () => (
  <EmptyPage icon={<Package size={64} />} title="OPS!" text="Nenhum pedido registrado na sua conta.">
    <KeepShopping>Volte a comprar!</KeepShopping>
  </EmptyPage>
)
