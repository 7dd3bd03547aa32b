import styles from './CountDownTimer.module.css'
import { useCountdown } from './useCountdown'

type Props = {
  seconds: number
  onEnd: () => void
  /** The card over a payment that the bank is still looking at; else one line over a sign-in that has to wait. */
  isPayment?: boolean
}

export function CountDownTimer({ seconds, onEnd, isPayment = false }: Props) {
  const left = Math.max(0, Math.ceil(useCountdown(seconds * 1000, onEnd) / 1000))
  if (!isPayment) return <p className={styles.line}>Tente novamente em {left} segundos</p>
  return (
    <div className={styles.card}>
      <span className={styles.ring} />
      <div role="status">
        <p className={styles.title}>Aguardando pagamento...</p>
        <p>o banco está processando seu pagamento.</p>
      </div>
      <p className={styles.seconds}>{String(left).padStart(2, '0')} segundos...</p>
    </div>
  )
}
