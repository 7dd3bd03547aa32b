import type { BannerModel } from '#/home/models/BannerModel'
import { launchUrl } from '#/platform/launchUrl'
import type { PageName } from '#/routes/pages'
import { push } from '#/routes/stack'
import { goToAdmin } from './goToAdmin'

/** Opens the link of a round button on the home: a page of the app if there is one for it, otherwise the browser. */
export function openStoreLink(banner: BannerModel) {
  const { link } = banner
  if (!link || link === '#') return
  if (link.includes('/monte-seu-negocio')) return void push('BusinessPage')
  if (link.includes('/seja-afiliado') || link.includes('/afiliados')) return void push('AffiliateHotSitePage')
  if (link.includes('/nossas-lojas')) return void push('StoresPage')
  const target = link.includes('/categorias') ? goToAdmin(banner) : undefined
  if (!target) return launchUrl(link)
  const [name, params] = target
  void push<PageName>(name, params)
}
