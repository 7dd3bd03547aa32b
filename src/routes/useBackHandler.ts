import { useEffect, useEffectEvent } from 'react'
import { usePageId } from './PageStack'
import { addBackHandler } from './stack'

/** Runs the handler when the customer goes back from the component's page. If the handler returns true, the page stays open. */
export function useBackHandler(handler: () => boolean) {
  const page = usePageId()
  const run = useEffectEvent(handler)
  // React allows an effect only to call `run`, not to pass it on
  useEffect(() => addBackHandler(page, () => run()), [page])
}
