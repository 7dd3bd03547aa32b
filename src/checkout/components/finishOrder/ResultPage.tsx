import { X } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { LoadWidget } from '#/core/components/LoadWidget'
import { usePageTitle } from '#/routes/PageStack'
import { replaceAll } from '#/routes/stack'
import { ignoreTapsBriefly } from '#/routes/strayTaps'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from './ResultPage.module.css'

type Props = {
  outcome: 'success' | 'pending' | 'danger'
  /** An icon of 44 px. It gets the colour of the texts. */
  icon: ReactNode
  title?: string
  text?: string
  /** If set, this message, such as "Aguarde...", covers everything except the close button. */
  waitMessage?: string
  /** True if the back key opens the home page, like the close button does. Otherwise that key does nothing. */
  opensHomeOnBack?: boolean
  /** `Panel`s. The first one overlaps the coloured band at the top of the page. */
  children: ReactNode
}

/**
 * Shows what became of an order. If that changes, give the `ResultPage` on the screen other props instead of mounting a new
 * one, because a screen reader only reads out changes in a header that was there before.
 */
export function ResultPage({ outcome, icon, title, text, waitMessage, opensHomeOnBack = false, children }: Props) {
  useBackHandler(() => {
    if (opensHomeOnBack) void replaceAll('HomePage')
    return true
  })
  const headerText = [title, text].filter(Boolean).join(' ')
  usePageTitle(headerText)
  const header = useRef<HTMLElement>(null)
  const previousText = useRef(headerText)
  useLayoutEffect(() => {
    if (previousText.current === headerText) return
    previousText.current = headerText
    // a tap that was meant for the old content must not hit the new one
    ignoreTapsBriefly()
    const page = header.current?.closest<HTMLElement>('[data-page]')
    page?.scrollTo(0, 0)
    const isFocusLost = document.activeElement === document.body
    if (isFocusLost) page?.focus()
  }, [headerText])
  const isWaiting = !!waitMessage
  return (
    <>
      <header ref={header} className={styles.band} style={{ background: `var(--${outcome})` }}>
        <IconButton label="Fechar" className={styles.close} data-above={isWaiting} onClick={() => void replaceAll('HomePage')}>
          <X size={28} />
        </IconButton>
        <div className={styles.head} aria-live="polite">
          {icon}
          <div>
            {title && <h1>{title}</h1>}
            {text && <p>{text}</p>}
          </div>
        </div>
      </header>
      <main className={`cards ${styles.cards}`} inert={isWaiting}>
        {children}
      </main>
      {isWaiting && <LoadWidget isVeil message={waitMessage} />}
    </>
  )
}
