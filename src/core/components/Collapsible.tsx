import { type ReactNode, useState } from 'react'
import styles from './Collapsible.module.css'

type Props = {
  isOpen: boolean
  id?: string
  children: ReactNode
}

/** Content that a button opens and closes. It is not rendered before the first opening, so that long lists appear quickly. */
export function Collapsible({ isOpen, id, children }: Props) {
  const [wasOpen, setWasOpen] = useState(isOpen)
  if (isOpen && !wasOpen) setWasOpen(true)
  return (
    <div id={id} className={styles.folded} data-open={isOpen} inert={!isOpen}>
      <div>{wasOpen && children}</div>
    </div>
  )
}
