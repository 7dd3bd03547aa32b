import { useEffect, useEffectEvent } from 'react'
import { useIsPageOnTop } from './useOnReturnToPage'

/**
 * Calls `onForeground` when the customer comes back from another app, such as their bank's, to the page that contains the
 * component.
 */
export function useOnReturnToApp(onForeground: () => unknown) {
  const isOnTop = useIsPageOnTop()
  const run = useEffectEvent(onForeground)
  useEffect(() => {
    if (!isOnTop) return
    const runIfVisible = () => {
      if (!document.hidden) void run()
    }
    addEventListener('visibilitychange', runIfVisible)
    return () => removeEventListener('visibilitychange', runIfVisible)
  }, [isOnTop])
}
