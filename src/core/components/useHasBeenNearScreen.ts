import { useEffect, useRef, useState } from 'react'

/**
 * Returns a ref for an element, and a boolean that becomes and stays true when the element comes near the screen: at most
 * `distance` pixels away from it.
 */
export function useHasBeenNearScreen<Target extends HTMLElement>(distance = 500) {
  const target = useRef<Target>(null)
  const [hasBeenNear, setHasBeenNear] = useState(false)

  useEffect(() => {
    const element = target.current
    if (!element) return
    function rememberIfNear(entries: IntersectionObserverEntry[]) {
      // a busy phone reports several changes at once, so the element may already be far away again in the last entry
      const wasNear = entries.some(entry => entry.isIntersecting)
      if (wasNear) setHasBeenNear(true)
    }
    const page = element.closest('[data-page]')
    const observer = new IntersectionObserver(rememberIfNear, { root: page, rootMargin: `${distance}px 0px` })
    observer.observe(element)
    return () => observer.disconnect()
  }, [distance])

  return [target, hasBeenNear] as const
}
