import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { showError } from '#/core/OurSnackbar'
import { copyText } from '#/platform/share'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './CodeToCopy.module.css'

type Props = {
  /** Empty while the code isn't loaded. */
  code: string
  /** Set this if customers may also type the code by hand: it shows the whole code. Otherwise only the first line is visible. */
  isWhole?: boolean
  /** The button's text for three seconds after the code was copied. */
  copiedLabel: string
  failureText: string
  /**
   * Runs if the customer taps "Copiar Código" while the code is missing, for example because loading it has failed. This function
   * must load the code again, and show a notice if that fails too.
   */
  onRetry?: () => unknown
}

/** The code that pays for an order, with a button that copies it for the bank's app. */
export function CodeToCopy({ code, isWhole = false, copiedLabel, failureText, onRetry }: Props) {
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 3000)
    return () => clearTimeout(timer)
  }, [isCopied])

  async function copyOrLoadCode() {
    if (!code && onRetry) return onRetry()
    if (!code) return showError(failureText)
    const hasCopiedCode = await copyText(code)
    if (hasCopiedCode) setCopied(true)
    else showError(failureText)
  }

  return (
    <div className={styles.code} data-copied={isCopied}>
      {code && (
        <p className={styles.text} data-whole={isWhole}>
          {code}
        </p>
      )}
      <ButtonBackgroundColorWidget tone="purchase" onClick={copyOrLoadCode}>
        {isCopied ? <Check size={20} aria-hidden /> : <Copy size={20} aria-hidden />}
        <span aria-live="polite">{isCopied ? copiedLabel : 'Copiar Código'}</span>
      </ButtonBackgroundColorWidget>
    </div>
  )
}
