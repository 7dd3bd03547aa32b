import { useState } from 'react'
import { useTimeUntilMidnight } from '#/core/components/useTimeUntilMidnight'
import styles from './TimeUntilMidnight.module.css'

/** Shows the time until midnight, down to the milliseconds. These are only an animation, and count up instead of down. */
export function TimeUntilMidnight() {
  return (
    <b className={styles.time}>
      {useTimeUntilMidnight().join(':')}
      <Milliseconds />
    </b>
  )
}

/** The countdown doesn't measure milliseconds. Each second, it shows these 50 numbers one after the other. */
const milliseconds = Array.from({ length: 50 }, (_, step) => {
  // makes the numbers irregular (0, 27, 54, 61 …), because otherwise their last digit would never move
  const variation = (step * 7) % 20
  return step * 20 + variation
}).join('\n')

/**
 * Shows the milliseconds of the countdown. Each second, a CSS animation moves all 50 numbers past a small window.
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
