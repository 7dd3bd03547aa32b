import styles from './Skeleton.module.css'

type Props = {
  height: number | string
  /** As wide as allowed by default. */
  width?: number | string
  radius?: number | string
}

/** The place of something that is still on its way. */
export function Skeleton({ height, width, radius = 8 }: Props) {
  return <span aria-hidden className={styles.box} style={{ height, width, borderRadius: radius }} />
}
