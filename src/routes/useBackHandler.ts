import { useEffect, useEffectEvent } from 'react'
import { usePageId } from './PageStack'
import { addBackHandler } from './stack'

/**
 * Runs when the customer goes back from the page around the component. Return true to keep the page open, because the handler
 * has gone back one step inside the page, or because something is being sent.
 */
export function useBackHandler(handler: () => boolean) {
  const page = usePageId()
  const run = useEffectEvent(handler)
  useEffect(() => addBackHandler(page, () => run()), [page])
}
