import { listenToPushTaps, type PushData } from '#/platform/push'

export const InsiderConfiguration = {
  init: () => listenToPushTaps(openPageOfPushMessage),
}

async function openPageOfPushMessage({ action: linkKind, ...params }: PushData) {
  // a message without an action names no page, so the app stays where it is
  if (!linkKind) return
  const { openParsedLink } = await import('./pendingLink')
  // `{ action: 'Produto', id: 1001 }` becomes the parsed link `['Produto', '1001']`. The names, such as `id`, aren't needed,
  // because a push message lists the values in the same order as a parsed link.
  openParsedLink([linkKind, ...Object.values(params)].map(String))
}
