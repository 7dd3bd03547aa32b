import { useState } from 'react'
import { useTimeUntilMidnight } from '#/core/components/useTimeUntilMidnight'
import styles from './TimeUntilMidnight.module.css'

/** Counts down to midnight, followed by the milliseconds of the phone's clock. */
export function TimeUntilMidnight() {
  return (
    <b className={styles.time}>
      {useTimeUntilMidnight().join(':')}
      <Milliseconds />
    </b>
  )
}

/** One number for each of the animation's 50 steps in a second. The second summand only varies the last digit. */
const milliseconds = Array.from({ length: 50 }, (_, frame) => frame * 20 + ((frame * 7) % 20)).join('\n')

/**
 * A CSS animation moves the numbers past a small window, once a second.
 * Changing them with a script would take a quarter of a cheap phone's computing time.
 */
function Milliseconds() {
  const [startMilliseconds] = useState(() => Date.now() % 1000)
  return (
    <span aria-hidden className={styles.milliseconds}>
      .
      <small className={styles.slit}>
        <span style={{ animationDelay: `${-startMilliseconds}ms` }}>{milliseconds}</span>
      </small>
    </span>
  )
}
