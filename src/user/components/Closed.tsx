import { useEffect } from 'react'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { useReturn } from '#/routes/useReturn'

/** In place of what belongs to a customer who has signed out since: the next one is led back to their own. */
export function Closed() {
  const page = usePageId()
  useEffect(() => closePage(page), [page])
  // the sign-in may still lie on top
  useReturn(() => closePage(page))
  return null
}
