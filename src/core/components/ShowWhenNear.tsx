import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useIsNearScreen } from './useIsNearScreen'

type Props = {
  /** The expected height of the content, in pixels. */
  height: number
  children: () => ReactNode
}

type ShowWhenOffscreenProps = {
  /** The pixels between the parts of the page. The empty placeholder gets a negative margin, so that nobody sees two gaps. */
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
        // before the first scroll, the page is still being built, and on a high screen the place may always be visible
        const hasScrolled = page.scrollTop > 0
        const mustWait = isPlaceVisible && hasScrolled
        if (!mustWait) setWaiting(false)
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
  const [box, isNear] = useIsNearScreen<HTMLDivElement>()
  return (
    <div ref={box} style={isNear ? { contentVisibility: 'auto', containIntrinsicHeight: `auto ${height}px` } : { height }}>
      {isNear && children()}
    </div>
  )
}
