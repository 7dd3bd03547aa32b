import { ShieldCheck, ShieldOff } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { EmptyPage } from '#/core/components/EmptyPage'
import { ListRow } from '#/core/components/ListRow'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Panel } from '#/core/components/Panel'
import { ProductImage } from '#/core/components/ProductImage'
import { TopBar } from '#/core/components/TopBar'
import { clockTime } from '#/core/functions/dates'
import { Loaded } from '#/core/Loaded'
import { money } from '#/core/utils/money'
import { fetchGuaranteeDetail } from '#/products/repository/guarantees'
import { push } from '#/routes/stack'
import { ForCustomer } from '#/user/components/ForCustomer'
import styles from './guarantees.module.css'
import { GuaranteesSkeleton } from './MyGuaranteesPage'
import type { GuaranteesPages } from './table'

/** What the extended warranties of one order are for. */
export const GuaranteesDetailPage = ({ customer, orderCode, orderDate }: GuaranteesPages['GuaranteesDetailPage']) => (
  <ForCustomer title="Minhas Garantias" subject="suas garantias" hasOwnBar>
    {() => (
      <>
        <TopBar title={`Nº pedido ${orderCode}${hourOf(orderDate)}`} />
        <Products customer={customer} orderCode={orderCode} />
      </>
    )}
  </ForCustomer>
)

/** " - 14h30"; nothing without an hour. */
function hourOf(date: string) {
  const hour = clockTime(date)
  return hour && ` - ${hour.replace(':', 'h')}`
}

function Products({ customer, orderCode }: { customer: number; orderCode: string }) {
  const products = useController(() => new Loaded(() => fetchGuaranteeDetail(customer, orderCode)))
  return (
    <main className="cards">
      <NetworkGate of={products} skeleton={<GuaranteesSkeleton />}>
        {products =>
          products.length ? (
            products.map(({ productId, name, picture, quantity, price, guarantee }, position) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a product may stand in two deliveries
              <Panel key={position} isPadded={false}>
                <ListRow
                  icon={<ProductImage src={picture} alt="" className={styles.picture} />}
                  title={name}
                  text={`${quantity} Unidade - ${money(price)}`}
                  onClick={() => push('ProductDetailPage', { productId })}
                />
                <ListRow
                  icon={<ShieldCheck size={24} aria-hidden />}
                  title="Garantia estendida"
                  text={`${guarantee.months} meses - ${money(guarantee.price)}`}
                  end={<span className={styles.link}>Ver garantia</span>}
                  onClick={() => push('GuaranteeInformationsPage')}
                />
              </Panel>
            ))
          ) : (
            <EmptyPage icon={<ShieldOff size={64} />} title="Nenhum produto nesta garantia! :(" />
          )
        }
      </NetworkGate>
    </main>
  )
}
