import type { CSSProperties } from 'react'
import type { Tracking } from '#/user/models/orders/Tracking'
import styles from './Timeline.module.css'

/** What a delivery has passed, one point after the other. */
export const Timeline = ({ points }: { points: Tracking[] }) => (
  <ol>
    {points.map(({ title, date }, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a point is its place on the way
      <li key={i} className={styles.point} style={{ '--place': i } as CSSProperties}>
        <span className={styles.texts}>
          <b>{title}</b>
          <small>{formatPointDate(date)}</small>
        </span>
      </li>
    ))}
  </ol>
)

/** "10/05/2024 14:30:00" is read as "10/05/2024 - 14h30", a day alone as it stands. */
export function formatPointDate(text: string) {
  if (text.length < 10) return 'Data indisponivel'
  return text.length < 16 ? text : `${text.slice(0, 10)} - ${text.slice(11, 13)}h${text.slice(14, 16)}`
}
