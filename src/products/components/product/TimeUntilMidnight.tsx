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

/** The number for each of the animation's 50 steps in a second: 0, 27, 54, 61 and so on. */
const milliseconds = Array.from({ length: 50 }, (_, step) => {
  // without this, every number would end in 0
  const variation = (step * 7) % 20
  return step * 20 + variation
}).join('\n')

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
