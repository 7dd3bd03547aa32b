import { ChevronDown } from 'lucide-react'
import { type CSSProperties, type ReactNode, useId } from 'react'
import { Collapsible } from './Collapsible'
import styles from './ExpansionPanelList.module.css'

type Props = {
  panels: { header: ReactNode; body: ReactNode; isOpen: boolean }[]
  /** Runs after a tap on a header. `wasOpen` tells whether the panel was open before the tap. */
  onExpansion: (index: number, wasOpen: boolean) => void
  /** The length of the animation, in milliseconds. */
  duration?: number
}

/** A list of headers that each open and close a panel. The parent component stores which panels are open. */
export function ExpansionPanelList({ panels, onExpansion, duration = 250 }: Props) {
  const id = useId()
  return (
    <div style={{ '--duration': `${duration}ms` } as CSSProperties}>
      {panels.map(({ header, body, isOpen }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: panels have no other key
        <section key={index} className={styles.panel}>
          <button
            type="button"
            className={styles.header}
            aria-expanded={isOpen}
            aria-controls={`${id}-${index}`}
            onClick={() => onExpansion(index, isOpen)}
          >
            <span>{header}</span>
            <ChevronDown size={22} aria-hidden />
          </button>
          <Collapsible id={`${id}-${index}`} isOpen={isOpen}>
            {body}
          </Collapsible>
        </section>
      ))}
    </div>
  )
}
