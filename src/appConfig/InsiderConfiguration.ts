import { listenToPushTaps, type PushData } from '#/platform/push'

/** Opens the page of a push message that the customer has tapped. */
export const InsiderConfiguration = {
  init: () => listenToPushTaps(openPushMessage),
}

async function openPushMessage({ action: linkKind, ...values }: PushData) {
  // without an action, the message has only opened the app
  if (!linkKind) return
  const { openParsedLink } = await import('./pendingLink')
  // `{ action: 'Produto', id: 1001 }` becomes the parsed link `['Produto', '1001']`. Only the order of the values matters, not
  // their names.
  openParsedLink([linkKind, ...Object.values(values)].map(String))
}
