import type { ReactNode } from 'react'
import styles from './SlideAction.module.css'
import { type SlideState, useSlide } from './SlideItem'

type Props = {
  /** Given the row, so that it can close it. */
  onTap: (slide: SlideState) => unknown
  isDestructive?: boolean
  children: ReactNode
}

/** One of the actions beside a `SlideItem`: an icon above a short text. */
export function SlideAction({ onTap, isDestructive = false, children }: Props) {
  const slide = useSlide()
  return (
    <button type="button" className={styles.action} data-destructive={isDestructive} onClick={() => void onTap(slide)}>
      {children}
    </button>
  )
}
