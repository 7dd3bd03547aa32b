import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'

/** Returns true while no other page covers the page that contains the component. */
export function useIsPageOnTop() {
  const page = usePageId()
  return useSyncExternalStore(stack.addListener, () => stack.top?.id === page)
}

/** Calls `onReturn` each time the customer comes back from another page to the one that contains the component. */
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
    // If one page closes and another opens right after it, this page is on top only for a moment. That doesn't count as a return:
    // the timer is cancelled, and `wasCovered` stays true.
    const countAsReturn = () => {
      wasCovered.current = false
      void run()
    }
    const timer = setTimeout(countAsReturn)
    return function cancelIfCoveredAgain() {
      clearTimeout(timer)
    }
  }, [isOnTop])
}
