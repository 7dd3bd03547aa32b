/*
 * Lists the signed-in customer's orders that have extended warranties. RequireSignIn passes the
 * user to its child function, whose idClient is used for the request and then handed on to the
 * detail page with the order code and date. The menu stands outside the sign-in check, so it is
 * rendered in either case.
 */
import { ShieldOff } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Loader } from '#/core/Loader'
import { formatMoney } from '#/core/utils/money'
import { fetchMyGuarantees } from '#/products/repository/guarantees'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './guarantees.module.css'

/** The orders for which the customer has bought extended warranties. */
export const MyGuaranteesPage = () => (
  <>
    <RequireSignIn title="Minhas Garantias" subject="suas garantias">
      {user => <Orders customer={user.idClient} />}
    </RequireSignIn>
    <Menu />
  </>
)

/**
 * Gets the customer as a plain number, so it can rely on a signed-in user and needs no check of
 * its own.
 */
function Orders({ customer }: { customer: number }) {
  const orders = useController(() => new Loader(() => fetchMyGuarantees(customer)))
  // The row shows just the first ten characters of the date, but the tap passes on the whole text,
  // because the detail page reads the time from it. Order codes serve as keys and so have to
  // differ within the list.
  return (
    <main className="cards">
      <AsyncContent loader={orders} skeleton={<GuaranteesSkeleton />}>
        {orders =>
          orders.length ? (
            <Panel isPadded={false}>
              {orders.map(({ orderCode, date, total }) => (
                <ListRow
                  key={orderCode}
                  title={
                    <span className={styles.order}>
                      <span>
                        N° Pedido <b>{orderCode}</b>
                      </span>
                      {formatMoney(total)}
                    </span>
                  }
                  text={`Garantia realizada ${date.slice(0, 10)}`}
                  onClick={() => push('GuaranteesDetailPage', { customer, orderCode, orderDate: date })}
                />
              ))}
            </Panel>
          ) : (
            <EmptyPage
              icon={<ShieldOff size={64} />}
              title="Nenhum pedido com garantia estendida foi registrado na sua conta! :("
            />
          )
        }
      </AsyncContent>
    </main>
  )
}

/**
 * Also used by the detail page, so a change of height or row count affects both. The numbers serve
 * only as keys.
 */
export const GuaranteesSkeleton = () => (
  <>
    {[1, 2, 3, 4, 5].map(row => (
      <Skeleton key={row} height={82} />
    ))}
  </>
)
