import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'

/** Returns true while no other page covers the page that contains the component. */
export function useIsPageOnTop() {
  const page = usePageId()
  return useSyncExternalStore(stack.addListener, () => stack.top?.id === page)
}

/** Runs each time the customer comes back from another page to the one that contains the component. */
export function useOnReturnToPage(onReturn: () => unknown) {
  const isOnTop = useIsPageOnTop()
  const wasCovered = useRef(false)
  const run = useEffectEvent(onReturn)

  useEffect(() => {
    if (!isOnTop) {
      wasCovered.current = true
      return
    }
    if (!wasCovered.current) return
    // If another page opens at once, the customer hasn't come back. The timer is then cancelled before it runs.
    const timer = setTimeout(() => {
      wasCovered.current = false
      void run()
    })
    return () => clearTimeout(timer)
  }, [isOnTop])
}
