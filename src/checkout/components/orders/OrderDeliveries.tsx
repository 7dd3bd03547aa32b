import { type ReactNode, useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { formatBusinessDays, isBilletUnpaid } from '#/user/models/orders/unpaidBillet'
import styles from './OrderDeliveries.module.css'
import { OrderDetailTile } from './OrderDetailTile'

/** An order's deliveries, the first of them open. */
export function OrderDeliveries({ order }: { order: OrderDetailModel }) {
  const [open, setOpen] = useState([0])
  return (
    <ExpansionPanelList
      panels={order.deliveries.map((delivery, i) => ({
        header: <Header order={order} delivery={delivery} number={i + 1} />,
        body: <OrderDetailTile order={order} delivery={delivery} />,
        isOpen: open.includes(i),
      }))}
      onExpansion={(place, wasOpen) => setOpen(wasOpen ? open.filter(each => each !== place) : [...open, place])}
    />
  )
}

function Header({ order, delivery, number }: { order: OrderDetailModel; delivery: OrderDelivery; number: number }) {
  const { id, items, isExchange, isPickup, isBoughtInStore, marketplace } = delivery
  const code = id && <span className={styles.code}>(#{id})</span>
  const count = items.reduce((sum, { quantity }) => sum + quantity, 0)
  const line = (title: ReactNode) => (
    <span className={styles.title}>
      {title} <span className={styles.dot}>•</span> {count} {count === 1 ? 'produto' : 'produtos'}
    </span>
  )
  if (isExchange) return line('Vale Troca')
  if (!isPickup) {
    return (
      <>
        {line(
          <>
            ENTREGA {number} {code}
          </>,
        )}
        {marketplace && (
          <span className={styles.seller}>
            Vendido e entregue por <b data-is-own={marketplace.companyName.includes('Torvale')}>{marketplace.companyName}</b>
          </span>
        )}
      </>
    )
  }
  const { sale } = order
  return (
    <>
      {line(sale?.isInStore ? sale.isByPhone ? 'Televendas' : sale.channel : <>RETIRA {code}</>)}
      {!isBoughtInStore && (
        <span className={styles.note}>
          {isBilletUnpaid(order, delivery) ? (
            <>
              Previsão de retirada em até <b>{formatBusinessDays(delivery)}</b>
              <br />O boleto leva cerca de 3 dias úteis para ser confirmado e o prazo de retirada começa a contar após essa
              confirmação.
            </>
          ) : (
            'Tenha o QRCode em mãos para retirar o seu produto!'
          )}
        </span>
      )}
    </>
  )
}
