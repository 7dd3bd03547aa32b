import { Data } from '#/appConfig/Data'
import { Environment } from '#/core/settings'
import type { BannerModel } from '#/home/models/BannerModel'
import type { PageTarget } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'

/**
 * Returns the page of the app that belongs to a banner's link. Undefined if the link leads elsewhere, or if an id in it isn't a
 * number. Keep the order of the conditions, because a link may match several.
 */
export function goToAdmin({ link, title }: BannerModel): PageTarget | undefined {
  const { storeWebAddress, searchSiteAddress, promotionPage } = Environment
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig

  if (link.includes('hotsite')) {
    const name = link.split(`${searchSiteAddress}/hotsite/`)[1] ?? link.split(`${storeWebAddress}/hotsite/`)[1] ?? ''
    return ['SearchPage', { hotSite: tryDecodeUri(name.replace(/\/?([?#].*)?$/, '')) }]
  }
  const [, term] = /busca\?(?:.*&)?q=([^&#]*)/.exec(link) ?? []
  if (term !== undefined) return ['SearchPage', { brand: tryDecodeUri(term.replaceAll('+', ' ')) }]
  if (/(produto|categorias|setor)\//.test(link)) return findCataloguePage(link, title)
  // the campaign for Father's Day, "dia dos pais"
  if (link.includes('pais')) return ['SearchPage', { hotSite: 'super-ofertas' }]
  // the outlet is a page of its own only while the prize draw takes its tab in the menu
  if (link.includes('/outlet')) return habilitaSorteio && habilitaOutlet ? ['OutletPage', { isTab: false }] : undefined
  if (link.includes(promotionPage)) return ['HotsitePrizeDraw', {}]
  return
}

/** Finds the page of a product, or that of a category, which gets the banner's title. */
function findCataloguePage(link: string, title: string): PageTarget | undefined {
  if (!link.startsWith(`${Environment.storeWebAddress}/`)) return
  const target = findPageForLink(new URL(link))
  switch (target?.[0]) {
    case 'ProductDetailPage':
      return target
    case 'SubCategoriePage':
    case 'SubCategorieProductsPage':
    case 'SectorProductsPage':
      return [target[0], { ...target[1], title }] as PageTarget
    default:
      return
  }
}

/** Returns the text unchanged if it can't be decoded. */
function tryDecodeUri(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
