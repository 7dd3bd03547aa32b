import { onPush, type PushData } from '#/platform/push'

/** A tapped push message names a page as a link does: its kind under `action`, the items after it. Without one it only opens the app. */
export const InsiderConfiguration = {
  init: () => onPush(open),
}

async function open({ action, ...items }: PushData) {
  if (!action) return
  const { openRecord } = await import('./pendingLink')
  openRecord([action, ...Object.values(items)].map(String))
}
