import { parseServerDateTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import type { Result } from '#/core/models/Result'
import { read } from '#/core/models/read'
import { addDocument, fetchCollection } from '#/platform/documentStore'

const collection = 'hotsite_ppl'

export const getProductsPath = (hotSite: string) => `${collection}/${hotSite}/produtos`

export interface HotSite {
  id: string
  banner: string
}

/** Returns the hot sites that are open now: pages with the exclusive prices of one campaign. */
export async function fetchHotsitePPL(): Promise<Result<HotSite[]>> {
  const { value: documents, failure } = await fetchCollection(collection)
  if (failure) return { failure }
  const openHotSites = documents.filter(({ fields }) => isOpenNow(fields))
  return { value: openHotSites.map(({ id, fields }) => ({ id, banner: toHttpsPictureUrl(read(fields).text('imgBanner')) })) }
}

function isOpenNow(hotSite: unknown) {
  const { text } = read(hotSite)
  const start = parseServerDateTime(text('horaInicio'))
  const end = parseServerDateTime(text('horaFinal'))
  const now = shopNow()
  return !!start && !!end && start.getTime() < now && now < end.getTime()
}

export const clickOnBannerPPL = (hotSite: string) => addDocument(`${collection}/${hotSite}/clicks`, { click: 'hotsitePPL' })

/** Counts a tap on a product. The tap of a guest gets the customer code "000". */
export const clickOnProductPPL = (hotSite: string, ppl: string, customer: number | undefined) =>
  addDocument(`${collection}/${hotSite}/clicks`, { codCli: customer ?? '000', ppl, hora: new Date().toISOString() })
