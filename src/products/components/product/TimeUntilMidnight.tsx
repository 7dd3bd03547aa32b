import { useState } from 'react'
import { useTimeUntilMidnight } from '#/core/components/useTimeUntilMidnight'
import styles from './TimeUntilMidnight.module.css'

/** The time left of today, then the millisecond of the clock. */
export function TimeUntilMidnight() {
  return (
    <b className={styles.time}>
      {useTimeUntilMidnight().join(':')}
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
