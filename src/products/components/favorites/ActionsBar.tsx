import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { BusyButton } from '#/core/components/BusyButton'
import styles from './ActionsBar.module.css'

export interface BarAction {
  /** Must be 24 px wide. */
  icon: ReactNode
  label: string
  /** The background colour. `red` colours the icon and the label instead. */
  colour?: 'danger' | 'success' | 'red'
  onClick: () => unknown
}

/** A row of buttons above a list. `isSticky` keeps it below the top bar while the page scrolls. */
export function ActionsBar({ actions, isSticky = false }: { actions: BarAction[]; isSticky?: boolean }) {
  const bar = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    // When the bar becomes sticky, it gets other buttons. If the tapped button is gone, focus the first of the new ones.
    const isFocusLost = document.activeElement === document.body
    if (isSticky && isFocusLost) bar.current?.querySelector('button')?.focus({ preventScroll: true })
  }, [isSticky])

  return (
    <div ref={bar} className={styles.bar} data-sticky={isSticky}>
      {actions.map(({ icon, label, colour, onClick }, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the focus stays in its place when the actions change
        <BusyButton key={position} className={colour && styles[colour]} onClick={onClick}>
          {icon}
          {label}
        </BusyButton>
      ))}
    </div>
  )
}
