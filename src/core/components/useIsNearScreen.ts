import { useEffect, useRef, useState } from 'react'

/** Returns a ref for an element, and a boolean that becomes and stays true when the element comes near the screen. */
export function useIsNearScreen<Target extends HTMLElement>() {
  const target = useRef<Target>(null)
  const [isNear, setNear] = useState(false)

  useEffect(() => {
    const element = target.current
    if (!element) return
    function checkDistance(entries: IntersectionObserverEntry[]) {
      // a busy phone reports several changes at once, so the element may already be far away again in the last entry
      const hasBeenNear = entries.some(entry => entry.isIntersecting)
      if (hasBeenNear) setNear(true)
    }
    const page = element.closest('[data-page]')
    const observer = new IntersectionObserver(checkDistance, { root: page, rootMargin: '500px 0px' })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return [target, isNear] as const
}
