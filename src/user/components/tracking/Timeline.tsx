import type { CSSProperties } from 'react'
import type { Tracking } from '#/user/models/orders/Tracking'
import styles from './Timeline.module.css'

/** Lists what has happened to a delivery so far, and when. */
export const Timeline = ({ points }: { points: Tracking[] }) => (
  <ol>
    {points.map(({ title, date }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a point has no other id than its position
      <li key={index} className={styles.point} style={{ '--place': index } as CSSProperties}>
        <span className={styles.texts}>
          <b>{title}</b>
          <small>{formatTrackingDate(date)}</small>
        </span>
      </li>
    ))}
  </ol>
)

/** Formats "10/05/2024 14:30:00" as "10/05/2024 - 14h30". Returns a date without a time unchanged. */
export function formatTrackingDate(text: string) {
  const hasDate = text.length >= '10/05/2024'.length
  if (!hasDate) return 'Data indisponivel'
  const hasTime = text.length >= '10/05/2024 14:30'.length
  if (!hasTime) return text
  const date = text.slice(0, 10)
  const hour = text.slice(11, 13)
  const minute = text.slice(14, 16)
  return `${date} - ${hour}h${minute}`
}
