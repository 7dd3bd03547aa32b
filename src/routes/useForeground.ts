import { useEffect, useEffectEvent } from 'react'
import { useIsOnTop } from './useReturn'

/** Runs when the customer comes back from another app, such as their bank's, if the page around the component is on top. */
export function useForeground(onForeground: () => unknown) {
  const isOnTop = useIsOnTop()
  const run = useEffectEvent(onForeground)
  useEffect(() => {
    if (!isOnTop) return
    const runIfVisible = () => document.hidden || void run()
    addEventListener('visibilitychange', runIfVisible)
    return () => removeEventListener('visibilitychange', runIfVisible)
  }, [isOnTop])
}
