import { parseServerTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'
import { InvalidFormatException } from '#/core/utils/exceptions'
import { readCollection } from '#/platform/documentStore'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { PageName } from '#/routes/pages'
import { push } from '#/routes/stack'
import { Data } from './Data'
import { filled, plainPages, readLink, wholeNumber } from './DeepLinkConfiguration'
import { LockApp } from './LockApp'
import { scope } from './scope'

export { readLink }

/** What each kind of record opens. The items come as they stand in the record. */
const openers: Record<string, (...items: string[]) => unknown> = {
  Parceiro: (partner, _clickTime, path) => path && open([...(readLink(location.origin + path) ?? []), partner]),

  Produto: openProduct,
  Prod_Parceiro: openProduct,
  Parceiro_Afiliado: openProduct,
  Ppl: (pplCode, partner) => push('ProductDetailPage', { productId: 0, pplCode: filled(pplCode), partner }),

  Categoria: openCategory,
  Categ_Parceiro_Afiliado: openCategory,
  SubCategoria: openSubCategory,
  SubCateg_Parceiro_Afiliado: openSubCategory,
  Setor: openSector,
  Sector_Parceiro_Afiliado: openSector,
  HotSite: hotSite => push('SearchPage', { hotSite: filled(hotSite) }),
  Busca: brand => push('SearchPage', { brand }),

  SharedListFavorite: openList,
  SharedListFavorite_Parc: openList,
  BuildBusiness: (group, kit) => push('BusinessDetailPage', { group: wholeNumber(group), kit: wholeNumber(kit) }),
  Seller: id => push('SellerPage', { id: filled(id) }),
  Carrinho: () => push('CartPage', { isFromLink: true }),
  Frente: () => push('MyShedulesPage', { id: '000' }),
  hotSitePPL: openHotSite,
  Outlet: openOutlet,
  PushPrizeDraw: openPrizeDraw,
  Pagina: openPlainPage,
}

/** A link or a push message that arrives while the app runs. */
export function openRecord(record: string[] = []) {
  Data.recoverProductId = record
  openPendingLink()
}

/** Opens what the pending record names, once the checkout knows its partner. Where it names nothing the customer stays. */
export function openPendingLink() {
  const record = Data.recoverProductId
  if (!record.length || LockApp.isLockApp()) return
  scope.checkoutController.validateDeepLinks()
  Data.recoverProductId = []
  open(record)
}

function open([kind = '', ...items]: string[]) {
  try {
    if (Object.hasOwn(openers, kind)) openers[kind]!(...items)
  } catch (error) {
    // a code that doesn't read
    if (!(error instanceof InvalidFormatException)) throw error
  }
}

/** The exclusive-price hot site that is open now; of several the last. */
async function validateHotsitePLL() {
  const now = Date.now()
  const documents = await readCollection('hotsite_ppl')
  const isOpen = (fields: unknown) => {
    const [start, end] = ['horaInicio', 'horaFinal'].map(key => parseServerTime(read(fields).text(key))?.getTime())
    return !!start && !!end && start < now && now < end
  }
  return documents.findLast(({ fields }) => isOpen(fields))
}

async function openHotSite() {
  const hotSite = await validateHotsitePLL().catch(() => undefined)
  if (hotSite) void push('PplHotSitePage', { id: hotSite.id })
}

function openProduct(id?: string, partner?: string) {
  return push('ProductDetailPage', { productId: wholeNumber(id), partner })
}

const title = 'Torvale'

function openCategory(id?: string, slug = '') {
  return push('SubCategoriePage', { categoryId: wholeNumber(id), title, slug })
}

function openSubCategory(category?: string, subCategory?: string, slug = '') {
  const codes = { categoryId: wholeNumber(category), subCategoryId: wholeNumber(subCategory) }
  return push('SubCategorieProductsPage', { ...codes, title, slug })
}

function openSector(category?: string, subCategory?: string, sector?: string, slug = '') {
  const codes = { categoryId: wholeNumber(category), subCategoryId: wholeNumber(subCategory), sectorId: wholeNumber(sector) }
  return push('SectorProductsPage', { ...codes, title, slug })
}

function openList(list?: string) {
  return push('FavoriteSharedPage', { list: wholeNumber(list) })
}

function openOutlet() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  if (!habilitaOutlet) return
  if (habilitaSorteio) return push('OutletPage', { isTab: false })
  return scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

function openPrizeDraw() {
  if (!Data.genericConfig.habilitaSorteio) return
  return scope.navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { force: true, isGated: true })
}

function openPlainPage(name = '') {
  if (Object.hasOwn(plainPages, name)) return push<PageName>(name as PageName, plainPages[name as keyof typeof plainPages])
}
