/*
 * Turns the link of a banner into a page name with parameters. `pageOf` picks the page by parts of
 * the link, `segments` cuts out the codes, and `code` marks a bad one as NaN, on which `goToAdmin`
 * discards the whole target.
 */
import { Data } from '#/appConfig/Data'
import { Environment } from '#/core/settings'
import type { BannerModel } from '#/products/models/home/BannerModel'
import type { PageName, Pages } from '#/routes/pages'

/** A page with its parameters, ready for `push`. */
export type Target = { [Name in PageName]: [name: Name, params: Pages[Name]] }[PageName]

/** The page of the app that a banner's link stands for; none for a link that leads elsewhere or whose codes are no numbers. */
export function goToAdmin(banner: BannerModel): Target | undefined {
  // `Number.isNaN` is false for text, so titles and slugs pass and just a failed code counts.
  const target = pageOf(banner)
  return target && Object.values(target[1]).some(Number.isNaN) ? undefined : target
}

/** The first test that matches decides: their order counts. */
function pageOf({ link, title }: BannerModel): Target | undefined {
  const { storeWebAddress, searchSiteAddress, promotionPage } = Environment
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  // Empty when the link lacks the prefix, so a code from another address becomes NaN.
  const after = (prefix: string) => link.split(prefix)[1] ?? ''
  // A rest of "12/34/brocas?x=1" gives "12", "34", "brocas" and "x=1".
  const segments = (place: string) => after(`${storeWebAddress}/${place}/`).split(/[/?#]/)

  if (link.includes('hotsite'))
    return ['SearchPage', { hotSite: after(`${searchSiteAddress}/hotsite/`) || after(`${storeWebAddress}/hotsite/`) }]
  if (link.includes('busca?q=')) return ['SearchPage', { brand: decoded(after('busca?q=')) }]
  if (link.includes('produto/')) {
    const [product] = segments('produto')
    return ['ProductDetailPage', { productId: code(product) }]
  }
  // Has to come before the next test, because "subcategorias/" contains "categorias/".
  if (link.includes('subcategorias/')) {
    const [category, subCategory, slug = ''] = segments('subcategorias')
    return ['SubCategorieProductsPage', { categoryId: code(category), subCategoryId: code(subCategory), title, slug }]
  }
  if (link.includes('categorias/')) {
    const [category, slug = ''] = segments('categorias')
    return ['SubCategoriePage', { categoryId: code(category), title, slug }]
  }
  if (link.includes('setor/')) {
    const [category, subCategory, sector, slug = ''] = segments('setor')
    const codes = { categoryId: code(category), subCategoryId: code(subCategory), sectorId: code(sector) }
    return ['SectorProductsPage', { ...codes, title, slug }]
  }
  if (link.includes('pais')) return ['SearchPage', { hotSite: 'super-ofertas' }]
  if (link.includes('/outlet')) return habilitaSorteio && habilitaOutlet ? ['OutletPage', { isTab: false }] : undefined
  if (link.includes(promotionPage)) return ['HotsitePrizeDraw', {}]
  return
}

/**
 * The digits are checked first because `Number('')` would be 0, a seemingly valid code.
 */
const code = (segment = '') => (/^\d+$/.test(segment) ? Number(segment) : Number.NaN)

/** As it stands when it can't be decoded. */
function decoded(term: string) {
  // Plus signs go first, so an encoded %2B survives as a real plus. A malformed escape such as
  // "50%" throws.
  try {
    return decodeURIComponent(term.replaceAll('+', ' '))
  } catch {
    return term
  }
}
