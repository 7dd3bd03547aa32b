import type { BannerModel } from '#/home/models/BannerModel'
import { launchUrl } from '#/platform/launchUrl'
import type { PageTarget } from '#/routes/address'
import type { PageName } from '#/routes/pages'
import { push } from '#/routes/stack'
import { goToAdmin as findPageForBanner } from './goToAdmin'

const pagesByPath = [
  ['/monte-seu-negocio', 'BusinessPage'],
  ['/seja-afiliado', 'AffiliateHotSitePage'],
  ['/afiliados', 'AffiliateHotSitePage'],
  ['/nossas-lojas', 'StoresPage'],
] as const

/** Opens the link of a banner that the home shows as a round button: a page of the app if there is one for it, or the browser. */
export function openStoreBanner(banner: BannerModel) {
  const { link } = banner
  const leadsNowhere = !link || link === '#'
  if (leadsNowhere) return

  const page = findPage(banner)
  if (!page) return launchUrl(link)
  const [name, params] = page
  void push<PageName>(name, params)
}

function findPage(banner: BannerModel): PageTarget | undefined {
  // for a link that contains "/nossas-lojas", the page is `StoresPage`
  const [, page] = pagesByPath.find(([path]) => banner.link.includes(path)) ?? []
  if (page) return [page, {}]
  return banner.link.includes('/categorias') ? findPageForBanner(banner) : undefined
}
