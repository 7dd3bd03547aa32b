import { useEffect, useEffectEvent } from 'react'
import { useIsOnTop } from './useReturn'

/** Runs when the customer comes back from another app, such as their bank's, and the page around the component is open. */
export function useForeground(onForeground: () => unknown) {
  const isOnTop = useIsOnTop()
  const run = useEffectEvent(onForeground)
  useEffect(() => {
    if (!isOnTop) return
    const look = () => document.hidden || void run()
    addEventListener('visibilitychange', look)
    return () => removeEventListener('visibilitychange', look)
  }, [isOnTop])
}
