import { type ReactNode, useEffect, useRef, useState } from 'react'

type Props = {
  /** About as high as the content will be. */
  height: number
  children: () => ReactNode
}

type ShowWhenOffscreenProps = {
  /** Between the parts of the page, in pixels. */
  gap: number
  children: ReactNode
}

/** Takes its room once nobody sees the place: nothing moves under the eyes of the customer. */
export function ShowWhenOffscreen({ gap, children }: ShowWhenOffscreenProps) {
  const place = useRef<HTMLDivElement>(null)
  const [isSeen, setSeen] = useState(true)

  useEffect(() => {
    const element = place.current
    const page = element?.closest('[data-page]')
    if (!page) return
    const observer = new IntersectionObserver(
      // before the first scroll the page is still being built: on a high screen the place is in sight from the start, and may stay so
      entries => (entries.at(-1)!.isIntersecting && page.scrollTop > 0) || setSeen(false),
      { root: page },
    )
    observer.observe(element!)
    return () => observer.disconnect()
  }, [])

  return isSeen ? <div ref={place} style={{ marginTop: -gap }} /> : children
}

/** Draws its content once it comes near the screen; until then it costs nothing but its room. */
export function ShowWhenNear({ height, children }: Props) {
  const [room, isNear] = useIsNearScreen<HTMLDivElement>()
  return (
    <div ref={room} style={isNear ? { contentVisibility: 'auto', containIntrinsicHeight: `auto ${height}px` } : { height }}>
      {isNear && children()}
    </div>
  )
}

/** A ref for an element, and whether that has been near the screen yet. */
export function useIsNearScreen<Place extends HTMLElement>() {
  const place = useRef<Place>(null)
  const [isNear, setNear] = useState(false)

  useEffect(() => {
    const element = place.current
    if (!element) return
    // a busy phone tells several steps at once
    const observer = new IntersectionObserver(entries => entries.some(each => each.isIntersecting) && setNear(true), {
      root: element.closest('[data-page]'),
      rootMargin: '500px 0px',
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return [place, isNear] as const
}
