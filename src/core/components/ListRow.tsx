import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { BusyButton } from './BusyButton'
import styles from './ListRow.module.css'

type Props = {
  icon?: ReactNode
  title: ReactNode
  text?: ReactNode
  /** A longer explanation, shown in a grey box below the other texts. */
  note?: ReactNode
  /** Shown at the right instead of the arrow. */
  end?: ReactNode
  /** Without `onClick`, the row isn't a button and has no arrow. */
  onClick?: () => unknown
}

/** A row that opens something when it is tapped, if it has an `onClick`. Put rows into a `<Panel isPadded={false}>`. */
export function ListRow({ icon, title, text, note, onClick, end = onClick && <ChevronRight size={20} aria-hidden /> }: Props) {
  const content = (
    <>
      {icon}
      <span className={styles.texts}>
        <b>{title}</b>
        {text && <small>{text}</small>}
      </span>
      {end}
      {note && <small className={styles.note}>{note}</small>}
    </>
  )
  if (!onClick) return <div className={styles.row}>{content}</div>
  return (
    <BusyButton className={styles.row} onClick={onClick}>
      {content}
    </BusyButton>
  )
}
