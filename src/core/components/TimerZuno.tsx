import { useMemo } from 'react'
import styles from './TimerZuno.module.css'
import { useCountdown } from './useCountdown'

type Props = {
  cutOff: Date | null
  /** What time it was by the clock of the cut-off; without one that is the phone's. */
  now?: Date
  onEnd?: () => void
}

/** How long an order can still go out by express delivery; nothing once that is over. */
export function TimerZuno({ cutOff, now, onEnd }: Props) {
  const end = cutOff?.getTime() ?? 0
  const start = now?.getTime()
  const span = useMemo(() => end - (start ?? Date.now()), [end, start])
  const left = useCountdown(span, onEnd)
  if (!(left > 0)) return null
  const minutes = Math.floor(left / 60_000)
  const [lead, time] = describeTimeLeft(Math.floor(minutes / 60), minutes % 60)
  return (
    // what stands around it is not read out anew with every minute
    <p className={styles.timer} aria-live="off">
      {lead}
      <b>{time}</b>
    </p>
  )
}

function describeTimeLeft(hours: number, minutes: number) {
  if (!hours && !minutes) return ['Coprando em alguns segundos']
  const time = [hours && `${hours}h`, minutes && `${minutes} min`].filter(Boolean).join(' e ')
  if (hours) return [`Comprando dentro ${hours === 1 ? 'da próxima' : 'das próximas'} `, time]
  return [`Comprando dentro ${minutes === 1 ? 'do próximo' : 'dos próximos'} `, time]
}
