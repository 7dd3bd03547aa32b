import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'

/** Runs each time the customer comes back to the page around the component. */
export function useReturn(onReturn: () => unknown) {
  const page = usePageId()
  const isOnTop = useSyncExternalStore(stack.addListener, () => stack.top?.id === page)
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
