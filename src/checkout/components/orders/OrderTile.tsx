import { ChevronDown } from 'lucide-react'
import { memo, useLayoutEffect, useRef } from 'react'
import { formatMoney } from '#/core/utils/money'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { OrderDetail } from './OrderDetail'
import styles from './OrderTile.module.css'

type Props = {
  order: OrderModel
  isOpen: boolean
  /** True if the page was opened for this order and must scroll to it. Always false for the first order: it is visible anyway. */
  isLinkedOrder: boolean
  onToggle: (order: OrderModel) => void
}

export const OrderTile = memo(({ order, isOpen, isLinkedOrder, onToggle }: Props) => {
  const tile = useRef<HTMLLIElement>(null)
  const wasOpen = useRef(isOpen && !isLinkedOrder)
  useLayoutEffect(() => {
    if (isOpen && !wasOpen.current) {
      // if an order above closes at the same time, this order may move up out of sight, so scroll it back into view
      tile.current?.scrollIntoView({ block: isLinkedOrder ? 'start' : 'nearest' })
      // show the head of the order, which is its first button, even if the order is taller than the screen
      tile.current?.querySelector('button')?.scrollIntoView({ block: 'nearest' })
    }
    wasOpen.current = isOpen
  }, [isOpen, isLinkedOrder])

  return (
    <li ref={tile} className={styles.tile} data-open={isOpen}>
      <button type="button" className={styles.head} aria-expanded={isOpen} onClick={() => onToggle(order)}>
        <span>
          N° Pedido <b>{order.id}</b>
          <small>{order.date}</small>
        </span>
        <span className={styles.total}>
          <small>Valor Total:</small>
          <b>{formatMoney(order.total)}</b>
        </span>
        <ChevronDown size={22} aria-hidden />
      </button>
      {isOpen && <OrderDetail order={order} />}
    </li>
  )
})
