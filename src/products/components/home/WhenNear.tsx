import { type ReactNode, useEffect, useRef, useState } from 'react'

type Props = {
  /** About as high as the content will be. */
  height: number
  children: () => ReactNode
}

/** Draws its content once it comes near the screen; until then it costs nothing but its room. */
export function WhenNear({ height, children }: Props) {
  const room = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)

  useEffect(() => {
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setNear(true), {
      root: room.current!.closest('[data-page]'),
      rootMargin: '500px 0px',
    })
    observer.observe(room.current!)
    return () => observer.disconnect()
  }, [])

  return (
    <div ref={room} style={isNear ? { contentVisibility: 'auto', containIntrinsicHeight: `auto ${height}px` } : { height }}>
      {isNear && children()}
    </div>
  )
}
