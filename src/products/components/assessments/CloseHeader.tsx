/*
 * Renders a dialog's title and close button, which calls `onClose` without passing on the click
 * event as a result.
 */
import { X } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import styles from './assessments.module.css'

export const CloseHeader = ({ title, onClose }: { title: string; onClose: () => void }) => (
  <header className={styles.head}>
    <h2>{title}</h2>
    <IconButton label="Fechar" onClick={() => onClose()}>
      <X size={22} />
    </IconButton>
  </header>
)
