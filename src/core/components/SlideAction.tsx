import type { ReactNode } from 'react'
import styles from './SlideAction.module.css'
import { type SlideControls, useSlideControls } from './SlideItem'

type Props = {
  /** Runs when the customer taps this button. `slide` can show the buttons beside the row and hide them again. */
  onTap: (slide: SlideControls) => unknown
  isDestructive?: boolean
  children: ReactNode
}

/** A button that appears when the customer swipes a `SlideItem`: an icon above a short text. */
export function SlideAction({ onTap, isDestructive = false, children }: Props) {
  const slide = useSlideControls()
  return (
    <button type="button" className={styles.action} data-destructive={isDestructive} onClick={() => void onTap(slide)}>
      {children}
    </button>
  )
}
