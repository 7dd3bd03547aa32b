/*
 * Lists a customer's orders, with a filter above and a button below that loads more. The page
 * passes the user and the optional order code from its parameters to Orders, which builds the
 * controller from both. The controller holds the list, the open order, the filter values and the
 * loading state, and the filter and the tiles act on it through what they are given here.
 */
import { ChevronsDown, Package } from 'lucide-react'
import { scope } from '#/appConfig/scope'
import { useController } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { Menu } from '#/routes/Menu'
import { Tab } from '#/routes/NavigatorStateKVO'
import { ForCustomer } from '#/user/components/ForCustomer'
import { OrdersFilter } from '#/user/components/orders/OrdersFilter'
import { OrderTile } from '#/user/components/orders/OrderTile'
import { OrderController } from '#/user/controllers/orders/OrderController'
import styles from './OrdersPage.module.css'
import type { OrdersPages } from './table'

type Params = OrdersPages['OrdersPage']

/** All that the customer has ordered, the latest first. */
export const OrdersPage = ({ orderCode }: Params) => (
  <>
    <ForCustomer title="Meus Pedidos" subject="seus pedidos" skeleton={<div className="cards">{places}</div>}>
      {user => <Orders user={user} orderCode={orderCode} />}
    </ForCustomer>
    <Menu />
  </>
)

/**
 * `orderCode` is text while the order's id is turned into text for the comparison. With the code
 * '1234', order 1234 is marked as sought at index 2 but not at index 0, where it already heads the
 * list.
 */
function Orders({ user, orderCode }: Params & { user: UserModel }) {
  const controller = useController(() => new OrderController(user, orderCode))
  // `period` and `company` also form the key of the gate below, so a change of either makes React
  // mount a fresh gate instead of keeping the state of the previous filter. With no company chosen
  // the key simply ends in 'undefined'. After a failure the button for more orders is hidden,
  // which leaves `retry` to the gate.
  const { orders, openOrder, toggle, isLoading, hasFailed, retry, hasMore, loadMore, period, company } = controller
  return (
    <main className="cards">
      <OrdersFilter controller={controller} companies={user.companies} />
      <NetworkGate
        key={`${period} ${company?.idClient}`}
        isLoading={isLoading}
        hasFailed={hasFailed}
        onRetry={retry}
        skeleton={places}
      >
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
        {hasMore && !hasFailed && (
          <ButtonOutilneWidget className={styles.more} height={44} width={160} onClick={loadMore}>
            <ChevronsDown size={20} aria-hidden />
            VER MAIS
          </ButtonOutilneWidget>
        )}
      </NetworkGate>
    </main>
  )
}

/**
 * Shared by the wait for the customer and the wait for the orders, so the placeholders look the
 * same in both.
 */
const places = [1, 2, 3, 4, 5, 6, 7, 8].map(order => <Skeleton key={order} height={72} radius="var(--radius)" />)

const WithoutOrders = () => (
  <EmptyPage icon={<Package size={64} />} title="OPS!" text="Nenhum pedido registrado na sua conta.">
    <ButtonBackgroundColorWidget
      width={240}
      onClick={() => scope.navigatorState.changeTab(Tab.home, 'HomePage', {}, { force: true })}
    >
      Volte a comprar!
    </ButtonBackgroundColorWidget>
  </EmptyPage>
)
