import { type LucideIcon, PenLine } from 'lucide-react'
import type { ReactNode } from 'react'
import { Panel } from '#/core/components/Panel'
import styles from './orderSummary.module.css'

type Props = {
  icon?: LucideIcon
  title: string
  /** The text of the link that calls `onChange`. A tap anywhere on the card does the same. */
  changeLabel: string
  onChange: () => unknown
  children: ReactNode
}

/** A card of the order review. It shows one thing that the customer has chosen, with a link to change it. */
export const ReviewCard = ({ icon: Icon, title, changeLabel, onChange, children }: Props) => (
  <div className={styles.card}>
    <Panel
      isPadded={false}
      title={
        <span className={styles.title}>
          {Icon && <Icon size={20} aria-hidden />}
          {title}
        </span>
      }
    >
      <div>{children}</div>
      <button type="button" className={styles.change} onClick={() => void onChange()}>
        <PenLine size={16} aria-hidden />
        {changeLabel}
      </button>
    </Panel>
  </div>
)
