import styles from './CountDownTimer.module.css'
import { useCountdown } from './useCountdown'

type Props = {
  seconds: number
  onEnd: () => void
  /** If true, the text says that the bank is processing the payment. By default, it says when the customer may try again. */
  isPayment?: boolean
}

export function CountDownTimer({ seconds, onEnd, isPayment = false }: Props) {
  const secondsLeft = Math.max(0, Math.ceil(useCountdown(seconds * 1000, onEnd) / 1000))
  if (!isPayment) return <p className={styles.line}>Tente novamente em {secondsLeft} segundos</p>
  return (
    <div className={styles.card}>
      <span className={styles.ring} />
      <div role="status">
        <p className={styles.title}>Aguardando pagamento...</p>
        <p>o banco está processando seu pagamento.</p>
      </div>
      <p className={styles.seconds}>{String(secondsLeft).padStart(2, '0')} segundos...</p>
    </div>
  )
}
