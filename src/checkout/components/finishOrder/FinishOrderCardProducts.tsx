/*
 * Lists the ordered products in a panel that can be expanded, optionally with a button to the
 * order's details under them.
 */
import { useState } from 'react'
import { OrderedProducts } from '#/checkout/components/orderSummary/OrderedProducts'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import styles from './FinishOrderCardProducts.module.css'
import { FinishOrderGoToOrderButton } from './FinishOrderGoToOrderButton'

/**
 * `hasButton` is off by default, so a caller that wants the button must ask for it.
 */
type Props = { order: FinishOrderModel; hasButton?: boolean }

export function FinishOrderCardProducts({ order, hasButton = false }: Props) {
  // Closed at first. The list is told through `isOpen` what to show, and its callback stores the
  // opposite of the value it reports: false opens the panel, true closes it.
  const [isOpen, setOpen] = useState(false)
  const body = (
    <>
      <OrderedProducts products={order.listProducts} hasPrices />
      {hasButton && (
        <div className={styles.button}>
          <FinishOrderGoToOrderButton orderId={order.orderId} />
        </div>
      )}
    </>
  )
  return (
    <Panel isPadded={false}>
      <ExpansionPanelList panels={[{ header: 'Produtos', body, isOpen }]} onExpansion={(_, wasOpen) => setOpen(!wasOpen)} />
    </Panel>
  )
}
