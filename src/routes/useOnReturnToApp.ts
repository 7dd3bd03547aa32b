import { useEffect, useEffectEvent } from 'react'
import { useIsPageOnTop } from './useOnReturnToPage'

/** Runs when the customer comes back from another app, such as their bank's, if the page around the component is on top. */
export function useOnReturnToApp(onForeground: () => unknown) {
  const isOnTop = useIsPageOnTop()
  const run = useEffectEvent(onForeground)
  useEffect(() => {
    if (!isOnTop) return
    const runIfVisible = () => document.hidden || void run()
    addEventListener('visibilitychange', runIfVisible)
    return () => removeEventListener('visibilitychange', runIfVisible)
  }, [isOnTop])
}
