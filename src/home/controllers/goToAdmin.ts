import { Data } from '#/appConfig/Data'
import { Environment } from '#/core/settings'
import type { BannerModel } from '#/home/models/BannerModel'
import type { PageTarget } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'

/**
 * The page of the app that a banner's link stands for; none for a link that leads elsewhere or whose codes
 * are no numbers. The first test that matches decides: their order counts.
 */
export function goToAdmin({ link, title }: BannerModel): PageTarget | undefined {
  const { storeWebAddress, searchSiteAddress, promotionPage } = Environment
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig

  if (link.includes('hotsite')) {
    const name = link.split(`${searchSiteAddress}/hotsite/`)[1] ?? link.split(`${storeWebAddress}/hotsite/`)[1] ?? ''
    return ['SearchPage', { hotSite: tryDecode(name.replace(/\/?([?#].*)?$/, '')) }]
  }
  const [, term] = /busca\?(?:.*&)?q=([^&#]*)/.exec(link) ?? []
  if (term !== undefined) return ['SearchPage', { brand: tryDecode(term.replaceAll('+', ' ')) }]
  if (/(produto|categorias|setor)\//.test(link)) return findCataloguePage(link, title)
  if (link.includes('pais')) return ['SearchPage', { hotSite: 'super-ofertas' }]
  if (link.includes('/outlet')) return habilitaSorteio && habilitaOutlet ? ['OutletPage', { isTab: false }] : undefined
  if (link.includes(promotionPage)) return ['HotsitePrizeDraw', {}]
  return
}

/** A product, or a place of the catalogue under the banner's title. */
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

/** As it stands when it can't be decoded. */
function tryDecode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
