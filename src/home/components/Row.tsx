import type { ReactNode } from 'react'
import { useItemsInBatches } from '#/core/components/useItemsInBatches'
import styles from './Row.module.css'

interface Props<Item> {
  items: Item[]
  /** The width of each card in pixels. */
  width?: number
  children: (item: Item, index: number) => ReactNode
}

/** How many cards are visible at first. They are drawn at once, and the others shortly after. */
const firstScreenCards = 2

/** A row of cards that scrolls sideways. */
export function Row<Item>({ items, width, children }: Props<Item>) {
  return (
    <ul className={styles.row}>
      {useItemsInBatches(items, firstScreenCards).map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: banners have no id, and two may be the same
        <li key={index} style={{ width }}>
          {children(item, index)}
        </li>
      ))}
    </ul>
  )
}

export function RowSkeleton({ width, children }: { width?: number; children: ReactNode }) {
  const visibleCards = width ? Math.ceil(innerWidth / width) : 1
  return (
    <ul className={styles.row} aria-hidden>
      {Array.from({ length: visibleCards }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: all placeholders are the same
        <li key={index} style={{ width }}>
          {children}
        </li>
      ))}
    </ul>
  )
}
