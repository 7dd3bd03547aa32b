import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'

/** Whether the customer looks at the page around the component, and at no other over it. */
export function useIsOnTop() {
  const page = usePageId()
  return useSyncExternalStore(stack.addListener, () => stack.top?.id === page)
}

/** Runs each time the customer comes back to the page around the component. */
export function useReturn(onReturn: () => unknown) {
  const isOnTop = useIsOnTop()
  const wasCovered = useRef(false)
  const run = useEffectEvent(onReturn)

  useEffect(() => {
    if (!isOnTop) {
      wasCovered.current = true
      return
    }
    if (!wasCovered.current) return
    // not when the next page follows at once
    const timer = setTimeout(() => {
      wasCovered.current = false
      void run()
    })
    return () => clearTimeout(timer)
  }, [isOnTop])
}
