import { useState } from 'react'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import { ProductImage } from '#/core/components/ProductImage'
import { money } from '#/core/utils/money'
import styles from './FinishOrderCardProducts.module.css'
import { FinishOrderGoToOrderButton } from './FinishOrderGoToOrderButton'

type Props = { order: FinishOrderModel; hasButton?: boolean }

/** What was ordered. */
export function FinishOrderCardProducts({ order, hasButton = false }: Props) {
  const [isOpen, setOpen] = useState(false)
  const body = (
    <div className={styles.body}>
      <ul>
        {order.listProducts.map(({ productId, title, image, quantity, value }, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a product may be there twice, and nothing moves
          <li key={i} className={styles.product}>
            <ProductImage className={styles.picture} src={image} alt="" />
            <div className={styles.texts}>
              <p className={styles.name}>{title || productId}</p>
              <p className={styles.facts}>
                <span>Qtd {quantity}</span>
                <span>{money(value)}</span>
              </p>
            </div>
          </li>
        ))}
      </ul>
      {hasButton && <FinishOrderGoToOrderButton orderId={order.orderId} />}
    </div>
  )
  return (
    <Panel isPadded={false}>
      <ExpansionPanelList panels={[{ header: 'Produtos', body, isOpen }]} onExpansion={(_, wasOpen) => setOpen(!wasOpen)} />
    </Panel>
  )
}
