import { ChevronsDown, Package } from 'lucide-react'
import { useState } from 'react'
import { OrdersFilter } from '#/checkout/components/orders/OrdersFilter'
import { OrderTile } from '#/checkout/components/orders/OrderTile'
import { askEarly, OrderController } from '#/checkout/controllers/orders/OrderController'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage, KeepShopping } from '#/core/components/EmptyPage'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { Menu } from '#/routes/Menu'
import { ForCustomer } from '#/user/components/ForCustomer'
import styles from './OrdersPage.module.css'
import type { OrdersPages } from './table'

type Params = OrdersPages['OrdersPage']

/** All that the customer has ordered, the latest first. */
export function OrdersPage({ orderCode }: Params) {
  const [early] = useState(askEarly)
  return (
    <>
      <ForCustomer title="Meus Pedidos" subject="seus pedidos" skeleton={<div className="cards">{places}</div>}>
        {user => <Orders user={user} orderCode={orderCode} early={early} />}
      </ForCustomer>
      <Menu />
    </>
  )
}

function Orders({ user, orderCode, early }: Params & { user: UserModel; early: ReturnType<typeof askEarly> }) {
  const controller = useController(() => new OrderController(user, orderCode, early))
  const { orders, openOrder, toggle, failure, hasMore, loadMore } = controller
  return (
    <main className="cards">
      <OrdersFilter controller={controller} companies={user.companies} />
      <NetworkGate of={controller} tellsRefusal skeleton={places}>
        {() => (
          <>
            {orders.length ? (
              <ul className={styles.orders}>
                {orders.map((order, i) => (
                  <OrderTile
                    key={order.id}
                    order={order}
                    isOpen={order.id === openOrder}
                    isSought={i > 0 && String(order.id) === orderCode}
                    onToggle={toggle}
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
      </NetworkGate>
    </main>
  )
}

const places = [1, 2, 3, 4, 5, 6, 7, 8].map(order => <Skeleton key={order} height={72} radius="var(--radius)" />)

const WithoutOrders = () => (
  <EmptyPage icon={<Package size={64} />} title="OPS!" text="Nenhum pedido registrado na sua conta.">
    <KeepShopping>Volte a comprar!</KeepShopping>
  </EmptyPage>
)
