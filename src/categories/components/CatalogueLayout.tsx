import type { ComponentProps, ReactNode } from 'react'
import { TopBar } from '#/core/components/TopBar'
import { Menu } from '#/routes/Menu'
import styles from './CatalogueLayout.module.css'

type Props = ComponentProps<typeof TopBar> & {
  /** True while new products are loading and the old ones are still visible. */
  isBusy?: boolean
  children: ReactNode
}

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
