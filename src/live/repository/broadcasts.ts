import type { Result } from '#/core/models/Result'
import { read } from '#/core/models/read'
import { readCollection } from '#/platform/documentStore'

const collection = 'live_vendas'

/** A broadcast's own collections: "produtos", "perguntas", "respostas", "chat", "bloqueados", "online". */
export const buildPath = (live: string, ...names: (string | number)[]) => [collection, live, ...names].join('/')

export type LiveModel = ReturnType<typeof toLiveModel>

const toLiveModel = (id: string, fields: unknown) => {
  const { text, flag, integer } = read(fields)
  return {
    id,
    title: text('title'),
    showAndroid: flag('showAndroid'),
    showIOS: flag('showIOS'),
    hasChat: flag('hasChat'),
    /** Most offers that the page shows. */
    limit: integer('qtdProdutosEsteira'),
    banner: text('urlBannerHome'),
    video: text('urlLive'),
    isOn: flag('exibe'),
  }
}

/** The broadcasts that are on now, the first one first. */
export async function fetchCurrentBroadcasts(): Promise<Result<LiveModel[]>> {
  const { value: documents, failure } = await readCollection(collection)
  if (failure) return { failure }
  return { value: documents.map(({ id, fields }) => toLiveModel(id, fields)).filter(({ isOn }) => isOn) }
}
