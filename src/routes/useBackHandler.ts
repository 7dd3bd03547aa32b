import { useEffect, useEffectEvent } from 'react'
import { usePageId } from './PageStack'
import { addBackHandler } from './stack'

/** Asked when the customer goes back from the page around the component: true when that took a step inside the page, or is refused. */
export function useBackHandler(handler: () => boolean) {
  const page = usePageId()
  const run = useEffectEvent(handler)
  useEffect(() => addBackHandler(page, () => run()), [page])
}
