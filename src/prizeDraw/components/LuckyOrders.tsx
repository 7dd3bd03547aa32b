/*
 * Turns the orders that the controller currently shows into expandable panels. The controller
 * keeps the expanded position, so a tap only reports to it, and a search can open a panel in the
 * same way.
 */
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import type { PrizeDrawController } from '#/prizeDraw/controllers/PrizeDrawController'
import styles from './LuckyOrders.module.css'

/**
 * Zero takes the singular too: 0 gives "0 Número", 1 gives "1 Número" and 2 gives "2 Números".
 */
export const formatNumberCount = (numbers: number) => `${numbers} ${numbers < 2 ? 'Número' : 'Números'}`

/** Lists the customer's orders. Each can be expanded to show the lucky numbers that it has earned. */
export function LuckyOrders({ controller }: { controller: PrizeDrawController }) {
  const { visibleOrders, expandedPosition, searchText } = controller
  // `position` counts within the filtered list, as `expandedPosition` does. After a search, 0 is
  // therefore the first order found, not the customer's first order.
  const panels = visibleOrders.map(({ orderId, luckyNumbers }, position) => ({
    isOpen: position === expandedPosition,
    header: (
      <span className={styles.head}>
        <small>
          Nº Pedido com <b>{formatNumberCount(luckyNumbers.length)} da sorte</b>
        </small>
        {orderId}
      </span>
    ),
    body: (
      <div className={styles.numbers}>
        <p>Números da Sorte</p>
        <p className={styles.ticket}>
          {luckyNumbers.map((number, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the service may send the same number twice
            <span key={index} data-is-wanted={number === searchText}>
              {number}
              {index < luckyNumbers.length - 1 && ', '}
            </span>
          ))}
        </p>
      </div>
    ),
  }))
  return (
    <Panel isPadded={false}>
      <ExpansionPanelList panels={panels} onExpansion={position => controller.toggleExpandedOrder(position)} />
    </Panel>
  )
}
