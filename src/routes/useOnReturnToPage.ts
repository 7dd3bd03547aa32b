import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'

export function useIsPageOnTop() {
  const page = usePageId()
  return useSyncExternalStore(stack.addListener, () => stack.top?.id === page)
}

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
    // If one page closes and another opens right after it, this page is on top only for a moment. That doesn't count as a return,
    // so wait a moment: if the page is covered again, the timer is cancelled, and `wasCovered` stays true.
    const timer = setTimeout(() => {
      wasCovered.current = false
      void run()
    })
    return function cancelIfCoveredAgain() {
      clearTimeout(timer)
    }
  }, [isOnTop])
}
