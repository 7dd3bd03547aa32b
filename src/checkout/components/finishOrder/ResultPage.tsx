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
  /** "pending": nobody knows yet. */
  outcome: 'success' | 'pending' | 'danger'
  /** Of 44 px; takes the colour of the texts. */
  icon: ReactNode
  title?: string
  text?: string
  /** Covers all but the way out while something is awaited: "Aguarde..." */
  waitMessage?: string
  /** The way back leads home, like the cross. */
  opensHomeOnBack?: boolean
  /** `Panel`s; the first lies over the edge of the coloured band. */
  children: ReactNode
}

/**
 * What became of an order. There is no way back to the steps before it: the cross leads home. One page stays while that
 * changes: a screen reader only tells what is new in a head that it knows.
 */
export function ResultPage({ outcome, icon, title, text, waitMessage, opensHomeOnBack = false, children }: Props) {
  useBackHandler(() => {
    if (opensHomeOnBack) void replaceAll('HomePage')
    return true
  })
  const words = [title, text].filter(Boolean).join(' ')
  usePageTitle(words)
  const band = useRef<HTMLElement>(null)
  const told = useRef(words)
  useLayoutEffect(() => {
    if (told.current === words) return
    told.current = words
    // other cards lie under the finger now, and what had the focus may be gone
    ignoreTapsBriefly()
    const page = band.current?.closest<HTMLElement>('[data-page]')
    page?.scrollTo(0, 0)
    if (document.activeElement === document.body) page?.focus()
  }, [words])
  const isWaiting = !!waitMessage
  return (
    <>
      <header ref={band} className={styles.band} style={{ background: `var(--${outcome})` }}>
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
