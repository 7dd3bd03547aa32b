import { type ReactNode, useLayoutEffect, useRef } from 'react'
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
export function ActionsBar({ actions, isSticky = false }: { actions: BarAction[]; isSticky?: boolean }) {
  const bar = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    // fewer have come, and the one that was pressed is gone
    if (isSticky && document.activeElement === document.body) bar.current?.querySelector('button')?.focus({ preventScroll: true })
  }, [isSticky])

  return (
    <div ref={bar} className={styles.bar} data-sticky={isSticky}>
      {actions.map(({ icon, label, colour, onClick }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: whoever has pressed one stays at what takes its place
        <BusyButton key={place} className={colour && styles[colour]} onClick={onClick}>
          {icon}
          {label}
        </BusyButton>
      ))}
    </div>
  )
}
