import { useState } from 'react'
import { useCountdown } from '#/core/components/useCountdown'
import { dayFromToday } from '#/core/functions/dates'
import styles from './TimeUntilMidnight.module.css'

const untilMidnight = () => dayFromToday(1).getTime() - Date.now()

/** Hours, minutes and seconds left of today, then the millisecond of the clock. Starts anew with each day. */
export function TimeUntilMidnight() {
  const [span, setSpan] = useState(untilMidnight)
  const left = useCountdown(span, () => setSpan(untilMidnight()))
  const seconds = Math.max(0, Math.ceil(left / 1000) - 1)
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  return (
    <b className={styles.time}>
      {parts.map(part => String(part).padStart(2, '0')).join(':')}
      <Milliseconds />
    </b>
  )
}

/** One for each drawn frame of a second, and somewhere within that frame. */
const milliseconds = Array.from({ length: 50 }, (_, frame) => frame * 20 + ((frame * 7) % 20)).join('\n')

/** The phone's graphics roll them past a slit once a second: drawn by script they take a cheap phone a quarter of its time. */
function Milliseconds() {
  const [now] = useState(() => Date.now() % 1000)
  return (
    <span aria-hidden className={styles.milliseconds}>
      .
      <small className={styles.slit}>
        <span style={{ animationDelay: `${-now}ms` }}>{milliseconds}</span>
      </small>
    </span>
  )
}
