/*
 * Shows the products of one order, each in a panel with its extended warranty. The body is a
 * function given to RequireSignIn, so Products and its loader come into being only when that
 * function is called. Order code and date arrive as page parameters, so the title does not have to
 * wait for the request, while Products fetches by customer and order code. In each panel, the
 * upper row opens the product and the lower one the general warranty page, which takes no
 * parameters.
 */
import { ShieldCheck, ShieldOff } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { ProductImage } from '#/core/components/ProductImage'
import { TopBar } from '#/core/components/TopBar'
import { extractTime } from '#/core/functions/dates'
import { Loader } from '#/core/Loader'
import { formatMoney } from '#/core/utils/money'
import { fetchGuaranteeDetail } from '#/products/repository/guarantees'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './guarantees.module.css'
import { GuaranteesSkeleton } from './MyGuaranteesPage'
import type { GuaranteesPages } from './table'

/** The products of an order that have an extended warranty. */
export const GuaranteesDetailPage = ({ customer, orderCode, orderDate }: GuaranteesPages['GuaranteesDetailPage']) => (
  <RequireSignIn title="Minhas Garantias" subject="suas garantias" hasOwnBar>
    {() => (
      <>
        <TopBar title={`Nº pedido ${orderCode}${formatTimeAsSuffix(orderDate)}`} />
        <Products customer={customer} orderCode={orderCode} />
      </>
    )}
  </RequireSignIn>
)

/** Returns " - 14h30", or an empty text if the date has no time. */
function formatTimeAsSuffix(date: string) {
  // An empty time is falsy, so && hands it back unchanged and the title gets no loose dash. With a
  // string as its pattern, replace changes just the first colon: "14:30" becomes "14h30".
  const time = extractTime(date)
  return time && ` - ${time.replace(':', 'h')}`
}

function Products({ customer, orderCode }: { customer: number; orderCode: string }) {
  // This name is the loader; inside AsyncContent the same name means the loaded array.
  const products = useController(() => new Loader(() => fetchGuaranteeDetail(customer, orderCode)))
  // An empty array is a finished load, so it leads to the empty page and not to the skeleton. The
  // position works as a key while the list is shown whole and in its given order; sorting or
  // filtering would attach keys to other products.
  return (
    <main className="cards">
      <AsyncContent loader={products} skeleton={<GuaranteesSkeleton />}>
        {products =>
          products.length ? (
            products.map(({ productId, name, picture, quantity, price, guarantee }, position) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two deliveries may contain the same product
              <Panel key={position} isPadded={false}>
                <ListRow
                  icon={<ProductImage src={picture} alt="" className={styles.picture} />}
                  title={name}
                  text={`${quantity} Unidade - ${formatMoney(price)}`}
                  onClick={() => push('ProductDetailPage', { productId })}
                />
                <ListRow
                  icon={<ShieldCheck size={24} aria-hidden />}
                  title="Garantia estendida"
                  text={`${guarantee.months} meses - ${formatMoney(guarantee.price)}`}
                  end={<span className={styles.link}>Ver garantia</span>}
                  onClick={() => push('GuaranteeInformationsPage')}
                />
              </Panel>
            ))
          ) : (
            <EmptyPage icon={<ShieldOff size={64} />} title="Nenhum produto nesta garantia! :(" />
          )
        }
      </AsyncContent>
    </main>
  )
}
