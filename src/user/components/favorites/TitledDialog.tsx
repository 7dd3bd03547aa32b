import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '#/core/components/IconButton'
import styles from './TitledDialog.module.css'

type Props = {
  title: string
  close: () => void
  /** False lets rows reach the edges. */
  isPadded?: boolean
  children: ReactNode
}

/** The face of the dialogs about favourite lists. */
export const TitledDialog = ({ title, close, isPadded = true, children }: Props) => (
  <>
    <header className={styles.head}>
      <h2>{title}</h2>
      <IconButton label="Fechar" onClick={close}>
        <X size={20} />
      </IconButton>
    </header>
    <div className={styles.body} data-padded={isPadded}>
      {children}
    </div>
  </>
)
