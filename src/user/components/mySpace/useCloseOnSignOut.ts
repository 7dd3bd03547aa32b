import { useEffect, useEffectEvent, useState } from 'react'
import { useUser } from '#/appConfig/useScope'

/** For what lies over a page of the customer's: it closes when they are signed out. */
export function useCloseOnSignOut(close: () => void) {
  const { user } = useUser()
  const [owner] = useState(user?.idClient)
  const isGone = user?.idClient !== owner
  const leave = useEffectEvent(close)
  useEffect(() => {
    if (isGone) leave()
  }, [isGone])
}
