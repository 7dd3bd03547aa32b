import { useEffect, useEffectEvent, useState } from 'react'
import { useUser } from '#/appConfig/useScope'

/** Closes a page or sheet as soon as the customer who opened it is no longer signed in. */
export function useCloseOnSignOut(close: () => void) {
  const { user } = useUser()
  // the state keeps the customer of the first render
  const [customerAtOpening] = useState(user?.idClient)
  const hasOwnerLeft = user?.idClient !== customerAtOpening
  const closeNow = useEffectEvent(close)
  useEffect(() => {
    if (hasOwnerLeft) closeNow()
  }, [hasOwnerLeft])
}
