import { onPush, type PushData } from '#/platform/push'

/** A tapped push message names a page as a link does: its kind under `action`, the items after it. Without one it only opens the app. */
export const InsiderConfiguration = {
  init: () => onPush(openPushMessage),
}

async function openPushMessage({ action, ...items }: PushData) {
  if (!action) return
  const { openLinkRecord } = await import('./pendingLink')
  openLinkRecord([action, ...Object.values(items)].map(String))
}
