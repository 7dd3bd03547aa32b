import { listenToPushTaps, type PushData } from '#/platform/push'

/**
 * Opens the page of a push message that the customer has tapped. The message has the same record as a link: its kind under
 * `action`, then the items. Without an `action`, it only opens the app.
 */
export const InsiderConfiguration = {
  init: () => listenToPushTaps(openPushMessage),
}

async function openPushMessage({ action, ...items }: PushData) {
  if (!action) return
  const { openParsedLink } = await import('./pendingLink')
  openParsedLink([action, ...Object.values(items)].map(String))
}
