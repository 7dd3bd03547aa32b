import { useEffect, useEffectEvent } from 'react'
import { usePageId } from './PageStack'
import { addBackHandler } from './stack'

/**
 * Runs the handler when the customer goes back from the page that contains the component. If the handler returns true, the page
 * stays open, for example because something is being sent, or because only the last step of a form was undone.
 */
export function useBackHandler(handler: () => boolean) {
  const page = usePageId()
  const run = useEffectEvent(handler)
  useEffect(() => addBackHandler(page, () => run()), [page])
}
