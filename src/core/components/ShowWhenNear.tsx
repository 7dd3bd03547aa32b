import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useHasBeenNearScreen } from './useHasBeenNearScreen'

type Props = {
  /** The expected height of the content, in pixels. */
  height: number
  children: () => ReactNode
}

type ShowWhenOffscreenProps = {
  /**
   * The gap between the parts of the page, in pixels. While the content waits, its empty placeholder would add a second gap. A
   * negative margin removes that.
   */
  gap: number
  children: ReactNode
}

/** Shows late content, for example recommendations, as soon as its place is outside of the screen. Then nothing visible moves. */
export function ShowWhenOffscreen({ gap, children }: ShowWhenOffscreenProps) {
  const placeholder = useRef<HTMLDivElement>(null)
  const [isWaiting, setWaiting] = useState(true)

  useEffect(() => {
    const element = placeholder.current
    const page = element?.closest('[data-page]')
    if (!page) return
    const observer = new IntersectionObserver(
      entries => {
        const isPlaceVisible = entries.at(-1)!.isIntersecting
        // Before the first scroll, the content needn't wait, because the page is still being built. If it had to, it might never
        // appear: on a high screen, its place may always be visible.
        const hasScrolled = page.scrollTop > 0
        const wouldMoveVisibleContent = isPlaceVisible && hasScrolled
        if (!wouldMoveVisibleContent) setWaiting(false)
      },
      { root: page },
    )
    observer.observe(element!)
    return () => observer.disconnect()
  }, [])

  return isWaiting ? <div ref={placeholder} style={{ marginTop: -gap }} /> : children
}

/** Renders its content only when it comes near the screen. Until then, it is an empty box with the expected height. */
export function ShowWhenNear({ height, children }: Props) {
  const [box, hasBeenNear] = useHasBeenNearScreen<HTMLDivElement>()
  return (
    <div ref={box} style={hasBeenNear ? { contentVisibility: 'auto', containIntrinsicHeight: `auto ${height}px` } : { height }}>
      {hasBeenNear && children()}
    </div>
  )
}
