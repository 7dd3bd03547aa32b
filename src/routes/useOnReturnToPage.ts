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
    // The customer has returned only if this page stays on top. If one page closes and another opens right after it, this page is
    // on top only for a moment: the timer is then cancelled, and `wasCovered` stays true until the customer really returns.
    const timer = setTimeout(() => {
      wasCovered.current = false
      void run()
    })
    return function cancelIfCoveredAgain() {
      clearTimeout(timer)
    }
  }, [isOnTop])
}
