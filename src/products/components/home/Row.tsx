import { type ReactNode, useEffect, useRef, useState } from 'react'
import styles from './Row.module.css'

interface Props<Item> {
  items: Item[]
  /** Of each card. */
  width?: number
  children: (item: Item, place: number) => ReactNode
}

/** Cards that are drawn together. */
const few = 2

/** Cards side by side, moved with a finger. Those further away than half a screen cost nothing yet. */
export function Row<Item>({ items, width, children }: Props<Item>) {
  const row = useRef<HTMLUListElement>(null)
  const [count, setCount] = useState(few)

  useEffect(() => {
    if (count >= items.length) return
    const observer = new IntersectionObserver(([last]) => last?.isIntersecting && setCount(count + few), {
      root: row.current,
      rootMargin: '0px 50%',
    })
    observer.observe(row.current!.lastElementChild!)
    return () => observer.disconnect()
  }, [count, items.length])

  return (
    <ul ref={row} className={styles.row}>
      {items.slice(0, count).map((item, place) => (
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
