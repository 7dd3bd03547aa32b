import type { ReactNode } from 'react'
import { BusyButton } from '#/core/components/BusyButton'
import styles from './ActionsBar.module.css'

export interface BarAction {
  /** Of 24 px. */
  icon: ReactNode
  label: string
  /** Filled with it; `red` is only for the icon and the label. */
  colour?: 'danger' | 'success' | 'red'
  onClick: () => unknown
}

/** What can be done with a whole list, side by side. */
export const ActionsBar = ({ actions, isSticky }: { actions: BarAction[]; isSticky?: boolean }) => (
  <div className={styles.bar} data-sticky={isSticky}>
    {actions.map(({ icon, label, colour, onClick }) => (
      <BusyButton key={label} className={colour && styles[colour]} onClick={onClick}>
        {icon}
        {label}
      </BusyButton>
    ))}
  </div>
)
