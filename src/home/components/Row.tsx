import type { ReactNode } from 'react'
import { useFewAtATime } from '#/core/components/useFewAtATime'
import styles from './Row.module.css'

interface Props<Item> {
  items: Item[]
  /** Of each card. */
  width?: number
  children: (item: Item, place: number) => ReactNode
}

/** What the screen has room for. */
const firstScreenCards = 2

/** Cards side by side, moved with a finger. */
export function Row<Item>({ items, width, children }: Props<Item>) {
  return (
    <ul className={styles.row}>
      {useFewAtATime(items, firstScreenCards).map((item, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two banners may be alike
        <li key={place} style={{ width }}>
          {children(item, place)}
        </li>
      ))}
    </ul>
  )
}

/** The places of cards that are still on their way: as many as are seen. */
export function RowSkeleton({ width, children }: { width?: number; children: ReactNode }) {
  return (
    <ul className={styles.row} aria-hidden>
      {Array.from({ length: Math.ceil(innerWidth / (width ?? innerWidth)) }, (_, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike
        <li key={place} style={{ width }}>
          {children}
        </li>
      ))}
    </ul>
  )
}
