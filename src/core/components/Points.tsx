import { formatPoints as grouped } from '#/core/utils/money'
import { KudoraMark } from './icons/KudoraMark'
import styles from './Points.module.css'

type Props = {
  kind: 'home' | 'favorite'
  points: number
}

/** The loyalty points that a purchase earns; nothing below one. */
export function Points({ kind, points }: Props) {
  if (!(points >= 1)) return null
  return (
    <p className={styles.points} data-kind={kind}>
      <KudoraMark size={16} />
      <span>Ganhe {grouped(points)} Kudora</span>
    </p>
  )
}
