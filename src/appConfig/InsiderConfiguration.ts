import { listenToPushTaps, type PushData } from '#/platform/push'

export const InsiderConfiguration = {
  init: () => listenToPushTaps(openPageOfPushMessage),
}

async function openPageOfPushMessage({ action: linkKind, ...values }: PushData) {
  // a message without an action names no page, so the app stays where it is
  if (!linkKind) return
  const { openParsedLink } = await import('./pendingLink')
  // `{ action: 'Produto', id: 1001 }` becomes the parsed link `['Produto', '1001']`. Only the order of the values matters, not
  // their names.
  openParsedLink([linkKind, ...Object.values(values)].map(String))
}
