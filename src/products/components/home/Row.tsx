import { type ReactNode, useEffect, useState } from 'react'
import styles from './Row.module.css'

interface Props<Item> {
  items: Item[]
  /** Of each card. */
  width?: number
  children: (item: Item, place: number) => ReactNode
}

/** What the screen has room for. */
const firstCards = 2
const pause = 50

/** Cards side by side, moved with a finger. Two are drawn at once, the others by twos: all together would hold up a frame. */
export function Row<Item>({ items, width, children }: Props<Item>) {
  const [count, setCount] = useState(firstCards)
  useEffect(() => {
    if (count >= items.length) return
    const timer = setTimeout(() => setCount(count + firstCards), pause)
    return () => clearTimeout(timer)
  }, [count, items.length])
  const drawn = items.slice(0, count)
  return (
    <ul className={styles.row}>
      {drawn.map((item, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two banners may be alike
        <li key={place} style={{ width }}>
          {children(item, place)}
        </li>
      ))}
    </ul>
  )
}

/** The places of cards that are still on their way: as many as are seen. */
export function ExpectedRow({ width, children }: { width?: number; children: ReactNode }) {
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
