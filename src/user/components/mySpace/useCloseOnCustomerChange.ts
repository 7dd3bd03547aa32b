import { useEffect, useEffectEvent, useState } from 'react'
import { useUser } from '#/appConfig/useScope'

/** Closes a page or sheet as soon as its customer signs out, or somebody else signs in. */
export function useCloseOnCustomerChange(close: () => void) {
  const { user } = useUser()
  const [customerAtOpening] = useState(user?.idClient)
  const hasCustomerChanged = user?.idClient !== customerAtOpening
  const closeNow = useEffectEvent(close)
  useEffect(() => {
    if (hasCustomerChanged) closeNow()
  }, [hasCustomerChanged])
}
