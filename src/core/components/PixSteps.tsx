import { Check, Clock, Copy, Link, Smartphone } from 'lucide-react'
import type { ReactNode } from 'react'
import { PixMark } from '#/core/components/icons/PixMark'
import { extractTime, getShopTimeZoneNote } from '#/core/functions/dates'
import { CodeToCopy } from './CodeToCopy'
import styles from './PixSteps.module.css'

type Props = {
  /** The text to copy into the bank's app. Undefined or empty until it is loaded. */
  code?: string
  /** When the code expires, as the service writes it: "31/05/2024 14:30:00". */
  expiry?: string
  /** How much of the progress bar is filled while the payment code is loading, from 0 to 1. Undefined if it isn't loading. */
  progress?: number
  /**
   * Runs if the customer taps "Copiar Código" while the code is missing, because loading it has failed. This function must load
   * the code again, and show a notice if that fails too.
   */
  onRetry?: () => unknown
}

/** Explains how to pay by PIX, with the code to copy. Put it into a `Panel`. */
export function PixSteps({ code = '', expiry, progress, onRetry }: Props) {
  const isLoading = progress !== undefined
  const expiryTime = extractTime(expiry)
  return (
    <>
      <h2 className={styles.title}>
        <PixMark size={28} />
        Pagar com Pix
      </h2>
      <p>
        Pague com Pix em qualquer dia e a qualquer hora! O pagamento é instantâneo, prático e pode ser feito em poucos segundos. É
        muito rápido e seguro :)
      </p>
      <ol className={styles.steps}>
        <Step icon={<Copy size={20} />}>
          <b>1. </b>Copie o código:
        </Step>
        <li className={styles.code}>
          {isLoading ? (
            <p role="status" className={styles.search} style={{ backgroundSize: `${progress * 100}% 100%` }}>
              Carregando código...
            </p>
          ) : (
            <CodeToCopy code={code} copiedLabel="Código copiado" failureText="Falha ao copiar código pix" onRetry={onRetry} />
          )}
          {expiryTime && (
            <p className={styles.expiry}>
              <Clock size={18} aria-hidden />
              <span>
                Pague até as <b>{expiryTime}</b>
                {getShopTimeZoneNote()}
              </span>
            </p>
          )}
        </li>
        <Step icon={<Smartphone size={20} />}>
          <b>2. </b>Abra o app do seu banco ou instituição financeira e entre no ambiente <b>Pix</b>
        </Step>
        <Step icon={<Link size={20} />}>
          <b>3. </b>Escolha a opção <b>Pix copia e cola</b> para colar o código acima
        </Step>
        <Step icon={<Check size={20} />}>
          <b>4. </b>Cole o código e confira as informações e finalize a compra
        </Step>
      </ol>
    </>
  )
}

const Step = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <li className={styles.step}>
    <span aria-hidden>{icon}</span>
    <p>{children}</p>
  </li>
)
