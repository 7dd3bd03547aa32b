import { useMemo } from 'react'
import styles from './TimerZuno.module.css'
import { useCountdown } from './useCountdown'

type Props = {
  cutOff: Date | null
  /** The current time, if it is known from the service that has sent `cutOff`. By default, the phone's clock is used. */
  now?: Date
  onEnd?: () => void
}

/** Shows how much time is left to order with express delivery. Shows nothing after the cut-off time. */
export function TimerZuno({ cutOff, now, onEnd }: Props) {
  const end = cutOff?.getTime() ?? 0
  const start = now?.getTime()
  // kept between renders, because each new duration would start the countdown again
  const duration = useMemo(() => end - (start ?? Date.now()), [end, start])
  const timeLeft = useCountdown(duration, onEnd)
  if (!(timeLeft > 0)) return null
  const minutes = Math.floor(timeLeft / 60_000)
  const { intro, time } = describeTimeLeft(Math.floor(minutes / 60), minutes % 60)
  return (
    // `aria-live` is off, because screen readers would otherwise read this and the text around it again every minute
    <p className={styles.timer} aria-live="off">
      {intro}
      <b>{time}</b>
    </p>
  )
}

/** Returns "Comprando dentro das próximas" and "2h e 5 min" separately, because only the time is shown in bold. */
function describeTimeLeft(hours: number, minutes: number) {
  if (!hours && !minutes) return { intro: 'Coprando em alguns segundos' } // the store's own spelling
  if (!hours) {
    const intro = minutes === 1 ? 'Comprando dentro do próximo ' : 'Comprando dentro dos próximos '
    return { intro, time: `${minutes} min` }
  }
  const intro = hours === 1 ? 'Comprando dentro da próxima ' : 'Comprando dentro das próximas '
  return { intro, time: minutes ? `${hours}h e ${minutes} min` : `${hours}h` }
}
