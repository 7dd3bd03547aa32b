import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useHasBeenNearScreen } from './useHasBeenNearScreen'

type Props = {
  /** The space to keep free until the content is drawn, in pixels. */
  height: number
  children: () => ReactNode
}

type ShowWithoutLayoutShiftProps = {
  /**
   * The gap between the parts of the page, in pixels. Until the content appears, an empty placeholder stands in its place. The
   * placeholder would add a second gap, so a negative margin removes that gap.
   */
  gap: number
  children: ReactNode
}

/**
 * Shows content that is loaded late, for example recommendations. If the customer has scrolled, the content waits until its place
 * is off the screen, so that nothing visible jumps.
 */
export function ShowWithoutLayoutShift({ gap, children }: ShowWithoutLayoutShiftProps) {
  const placeholder = useRef<HTMLDivElement>(null)
  const [isWaiting, setWaiting] = useState(true)

  useEffect(() => {
    const element = placeholder.current
    const page = element?.closest('[data-page]')
    if (!page) return
    const observer = new IntersectionObserver(
      entries => {
        const isPlaceVisible = entries.at(-1)!.isIntersecting
        // Wait until the place is off the screen, because the content would push away what the customer is reading. But don't
        // wait before the first scroll: on a tall screen, the place may always be visible, so the content would never appear.
        const hasScrolled = page.scrollTop > 0
        const wouldMoveVisibleContent = isPlaceVisible && hasScrolled
        if (!wouldMoveVisibleContent) setWaiting(false)
      },
      { root: page },
    )
    observer.observe(element!)
    return () => observer.disconnect()
  }, [])

  // without the negative margin, the empty placeholder would add a second gap to the page
  return isWaiting ? <div ref={placeholder} style={{ marginTop: -gap }} /> : children
}

/** The value from `theme.css`. React's types know only fixed values. */
const contentVisibility = 'var(--off-screen-rows)' as 'auto'

/** Renders its content only when it comes near the screen. Until then, it is an empty box with the expected height. */
export function ShowWhenNear({ height, children }: Props) {
  const [box, hasBeenNear] = useHasBeenNearScreen<HTMLDivElement>()
  return (
    <div ref={box} style={hasBeenNear ? { contentVisibility, containIntrinsicHeight: `auto ${height}px` } : { height }}>
      {hasBeenNear && children()}
    </div>
  )
}
