import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import type { Result } from '#/core/models/Result'
import { read } from '#/core/models/read'
import { fetchCollection } from '#/platform/documentStore'

const broadcastCollection = 'live_vendas'

/** Returns the path of a collection that belongs to a live sale, for example "live_vendas/7/produtos" for its offers. */
export const buildPath = (live: string, ...names: (string | number)[]) => [broadcastCollection, live, ...names].join('/')

export type LiveModel = ReturnType<typeof parseBroadcast>

const parseBroadcast = (id: string, fields: unknown) => {
  const { text, flag, integer } = read(fields)
  return {
    id,
    title: text('title'),
    showAndroid: flag('showAndroid'),
    showIOS: flag('showIOS'),
    hasChat: flag('hasChat'),
    /** How many offers the page of the live sale shows at most. */
    limit: integer('qtdProdutosEsteira'),
    banner: toHttpsPictureUrl(text('urlBannerHome')),
    video: text('urlLive'),
    isOn: flag('exibe'),
  }
}

export async function fetchCurrentBroadcasts(): Promise<Result<LiveModel[]>> {
  const { value: documents, failure } = await fetchCollection(broadcastCollection)
  if (failure) return { failure }
  const broadcasts = documents.map(({ id, fields }) => parseBroadcast(id, fields))
  return { value: broadcasts.filter(({ isOn }) => isOn) }
}
