import type { ComponentProps, ReactNode } from 'react'
import { TopBar } from '#/core/components/TopBar'
import { Menu } from '#/routes/Menu'
import styles from './CatalogueLayout.module.css'

type Props = ComponentProps<typeof TopBar> & {
  /** What is shown is about to be replaced. */
  isBusy?: boolean
  children: ReactNode
}

/** A page on the way through the catalogue. */
export function CatalogueLayout({ isBusy, children, ...bar }: Props) {
  return (
    <>
      <TopBar {...bar} />
      <main data-is-wide className={styles.content} aria-busy={isBusy}>
        {children}
      </main>
      <Menu />
    </>
  )
}
