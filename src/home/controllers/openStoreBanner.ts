/*
 * Matches a banner's link against known path fragments first, then leaves category links to the
 * shared lookup, and ends either in a `push` or in `launchUrl`. An empty link or "#" stops before
 * any lookup.
 */
import type { BannerModel } from '#/home/models/BannerModel'
import { launchUrl } from '#/platform/launchUrl'
import type { PageTarget } from '#/routes/address'
import type { PageName } from '#/routes/pages'
import { push } from '#/routes/stack'
import { goToAdmin as findPageForBanner } from './goToAdmin'

/**
 * The first entry whose `path` occurs anywhere in the link wins, so "/nossas-lojas/sp" gives
 * `StoresPage`.
 */
const pagesByPath = [
  { path: '/monte-seu-negocio', page: 'BusinessPage' },
  { path: '/seja-afiliado', page: 'AffiliateHotSitePage' },
  { path: '/afiliados', page: 'AffiliateHotSitePage' },
  { path: '/nossas-lojas', page: 'StoresPage' },
] as const

/** Opens the link of a round button: in the app if `findPageForStoreBanner` finds a page for it, otherwise in the browser. */
export function openStoreBanner(banner: BannerModel) {
  const { link } = banner
  const leadsNowhere = !link || link === '#'
  if (leadsNowhere) return

  const page = findPageForStoreBanner(banner)
  if (!page) return launchUrl(link)
  const [name, params] = page
  void push<PageName>(name, params)
}

function findPageForStoreBanner(banner: BannerModel): PageTarget | undefined {
  const match = pagesByPath.find(({ path }) => banner.link.includes(path))
  if (match) return [match.page, {}]
  // Without "/categorias" the shared lookup isn't asked at all, and the link goes to the browser.
  return banner.link.includes('/categorias') ? findPageForBanner(banner) : undefined
}
