import { type ReactNode, useEffect, useRef, useState } from 'react'

type Props = {
  /** The expected height of the content, in pixels. */
  height: number
  children: () => ReactNode
}

type ShowWhenOffscreenProps = {
  /** The gap between the parts of the page, in pixels. The empty placeholder must not add one. */
  gap: number
  children: ReactNode
}

/** Adds late content to the page only while its place is outside of the screen, so that nothing moves that the customer sees. */
export function ShowWhenOffscreen({ gap, children }: ShowWhenOffscreenProps) {
  const placeholder = useRef<HTMLDivElement>(null)
  const [isWaiting, setWaiting] = useState(true)

  useEffect(() => {
    const element = placeholder.current
    const page = element?.closest('[data-page]')
    if (!page) return
    const observer = new IntersectionObserver(
      entries => {
        const isVisible = entries.at(-1)!.isIntersecting
        // doesn't wait before the first scroll: the page is still being built, and a high screen may always show the place
        const mustWait = isVisible && page.scrollTop > 0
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

/** Returns a ref for an element, and a boolean that becomes true when the element first comes near the screen. */
export function useIsNearScreen<Target extends HTMLElement>() {
  const target = useRef<Target>(null)
  const [isNear, setNear] = useState(false)

  useEffect(() => {
    const element = target.current
    if (!element) return
    // checks all entries, because a busy phone reports several changes at once
    const observer = new IntersectionObserver(entries => entries.some(entry => entry.isIntersecting) && setNear(true), {
      root: element.closest('[data-page]'),
      rootMargin: '500px 0px',
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return [target, isNear] as const
}
