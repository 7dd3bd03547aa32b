import { formatPoints } from '#/core/utils/money'
import { KudoraMark } from './icons/KudoraMark'
import styles from './Points.module.css'

type Props = {
  kind: 'home' | 'favorite'
  points: number
}

/** Shows how many loyalty points a purchase earns. Shows nothing if there are none. */
export function Points({ kind, points }: Props) {
  if (!(points >= 1)) return null
  return (
    <p className={styles.points} data-kind={kind}>
      <KudoraMark size={16} />
      <span>Ganhe {formatPoints(points)} Kudora</span>
    </p>
  )
}
