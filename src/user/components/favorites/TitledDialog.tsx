import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '#/core/components/IconButton'
import styles from './TitledDialog.module.css'

type Props = {
  title: string
  close: () => void
  /** False if the content must reach the edges, as list rows do. */
  isPadded?: boolean
  children: ReactNode
}

/** The layout of `OptionsSheet` and the dialogs about favourite lists: a title with a close button, and the content below. */
export const TitledDialog = ({ title, close, isPadded = true, children }: Props) => (
  <>
    <header className={styles.head}>
      <h2>{title}</h2>
      <IconButton label="Fechar" onClick={() => close()}>
        <X size={20} />
      </IconButton>
    </header>
    <div className={styles.body} data-padded={isPadded}>
      {children}
    </div>
  </>
)
