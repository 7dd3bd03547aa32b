import { points as grouped } from '#/core/utils/money'
import { KudoraMark } from './icons/KudoraMark'
import styles from './Points.module.css'

type Props = {
  kind: 'home' | 'favorite'
  points: number
  /** Stands on a light ground even in the dark theme. */
  isOnLight?: boolean
}

/** The loyalty points that a purchase earns; nothing below one. */
export function Points({ kind, points, isOnLight = false }: Props) {
  if (!(points >= 1)) return null
  return (
    <p className={styles.points} data-kind={kind} data-on-light={isOnLight}>
      <KudoraMark size={16} />
      <span>Ganhe {grouped(points)} Kudora</span>
    </p>
  )
}
