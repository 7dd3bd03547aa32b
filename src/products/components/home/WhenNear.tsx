import { type ReactNode, useEffect, useRef, useState } from 'react'

type Props = {
  /** About as high as the content will be. */
  height: number
  children: () => ReactNode
}

/** Draws its content once it comes near the screen; until then it costs nothing but its room. */
export function WhenNear({ height, children }: Props) {
  const [room, isNear] = useIsNear<HTMLDivElement>()
  return (
    <div ref={room} style={isNear ? { contentVisibility: 'auto', containIntrinsicHeight: `auto ${height}px` } : { height }}>
      {isNear && children()}
    </div>
  )
}

/** A ref for an element, and whether that has been near the screen yet. */
export function useIsNear<Place extends HTMLElement>() {
  const place = useRef<Place>(null)
  const [isNear, setNear] = useState(false)

  useEffect(() => {
    const element = place.current
    if (!element) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setNear(true), {
      root: element.closest('[data-page]'),
      rootMargin: '500px 0px',
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return [place, isNear] as const
}
