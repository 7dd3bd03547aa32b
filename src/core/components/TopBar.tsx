import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { back } from '#/routes/stack'
import { IconButton } from './IconButton'
import styles from './TopBar.module.css'

type Props = {
  title?: ReactNode
  /** Beside the arrow in place of the middle. */
  isTitleLeading?: boolean
  /** `IconButton`s at the right. */
  actions?: ReactNode
  /** In place of leaving the page; `null` leaves out the arrow. */
  onBack?: (() => void) | null
}

/** The bar at the top of most pages. */
export function TopBar({ title, isTitleLeading = false, actions, onBack = back }: Props) {
  // some pages have their heading below
  const Title = title ? 'h1' : 'span'
  return (
    <header className={styles.bar} data-leading={isTitleLeading}>
      <div className={styles.side}>
        {onBack && (
          <IconButton label="Voltar" onClick={onBack}>
            <ArrowLeft size={24} />
          </IconButton>
        )}
      </div>
      <Title className={styles.title}>{title}</Title>
      <div className={styles.actions}>{actions}</div>
    </header>
  )
}
