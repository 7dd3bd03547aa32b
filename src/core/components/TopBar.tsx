import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { goBack } from '#/routes/stack'
import { IconButton } from './IconButton'
import styles from './TopBar.module.css'

type Props = {
  title?: ReactNode
  /** Puts the title next to the back arrow instead of into the middle. */
  isTitleLeading?: boolean
  /** `IconButton`s at the right. */
  actions?: ReactNode
  /** Runs when the customer taps the back arrow. By default, it leaves the page. `null` hides the arrow. */
  onBack?: (() => void) | null
}

export function TopBar({ title, isTitleLeading = false, actions, onBack = goBack }: Props) {
  // a page without a title here has its own `<h1>` further below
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
