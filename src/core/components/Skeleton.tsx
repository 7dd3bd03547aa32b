/*
 * Draws an empty box that keeps a place free and is hidden from screen readers.
 */
import styles from './Skeleton.module.css'

type Props = {
  height: number | string
  /** Full width by default. */
  width?: number | string
  radius?: number | string
}

export function Skeleton({ height, width, radius = 8 }: Props) {
  return <span aria-hidden className={styles.box} style={{ height, width, borderRadius: radius }} />
}
