import { ChevronDown } from 'lucide-react'
import { type CSSProperties, type ReactNode, useId } from 'react'
import { Collapsible } from './Collapsible'
import styles from './ExpansionPanelList.module.css'

type ExpansionPanel = {
  header: ReactNode
  body: ReactNode
  isOpen: boolean
}

type Props = {
  panels: ExpansionPanel[]
  /** Given the panel's position and whether it was open before the tap. */
  onExpansion: (position: number, wasOpen: boolean) => void
  /** Milliseconds of opening and closing. */
  duration?: number
}

/** Headers that open and close what is below them; who uses the list keeps which are open. */
export function ExpansionPanelList({ panels, onExpansion, duration = 250 }: Props) {
  const id = useId()
  return (
    <div style={{ '--duration': `${duration}ms` } as CSSProperties}>
      {panels.map(({ header, body, isOpen }, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a panel is its position
        <section key={position} className={styles.panel}>
          <button
            type="button"
            className={styles.header}
            aria-expanded={isOpen}
            aria-controls={`${id}-${position}`}
            onClick={() => onExpansion(position, isOpen)}
          >
            <span>{header}</span>
            <ChevronDown size={22} aria-hidden />
          </button>
          <Collapsible id={`${id}-${position}`} isOpen={isOpen}>
            {body}
          </Collapsible>
        </section>
      ))}
    </div>
  )
}
