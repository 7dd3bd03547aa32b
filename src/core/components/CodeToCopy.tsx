import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { OurSnackbar } from '#/core/OurSnackbar'
import { copyText } from '#/platform/share'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './CodeToCopy.module.css'

type Props = {
  /** Empty while there is none. */
  code: string
  /** For one that is also typed by hand: all of it is shown. */
  isWhole?: boolean
  /** What the button says for three seconds after a tap. */
  copiedLabel: string
  /** The notice when nothing could be copied. */
  failure: string
  /** What a tap does without a code: asks for it once more. It tells itself when that fails. */
  onMissing?: () => unknown
}

/** What an order is paid with, to be taken to the bank's app. */
export function CodeToCopy({ code, isWhole = false, copiedLabel, failure, onMissing }: Props) {
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 3000)
    return () => clearTimeout(timer)
  }, [isCopied])

  async function copy() {
    if (!code && onMissing) return onMissing()
    if (code && (await copyText(code))) setCopied(true)
    else OurSnackbar.snackBarOf(true, failure)
  }

  return (
    <div className={styles.code} data-copied={isCopied}>
      {code && (
        <p className={styles.text} data-whole={isWhole}>
          {code}
        </p>
      )}
      <ButtonBackgroundColorWidget tone="purchase" onClick={copy}>
        {isCopied ? <Check size={20} aria-hidden /> : <Copy size={20} aria-hidden />}
        <span aria-live="polite">{isCopied ? copiedLabel : 'Copiar Código'}</span>
      </ButtonBackgroundColorWidget>
    </div>
  )
}
