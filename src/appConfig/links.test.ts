/*
 * Checks the path of a link from its address to the open page: `parseLink` turns the address into
 * a parsed link, and `openParsedLink` tells the checkout about the partner and opens the page.
 * Push messages, campaigns and a locked app join this path at later points. The tests share the
 * global `scope`, `Data` and `stack`, so `beforeEach` resets what one test could leave to the
 * next.
 */
import { createCipheriv } from 'node:crypto'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { Environment } from '#/core/settings'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { push, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { Data } from './Data'
import { parseLink } from './DeepLinkConfiguration'
import { InsiderConfiguration } from './InsiderConfiguration'
import { openParsedLink, openPendingLink } from './pendingLink'
import { scope } from './scope'
import { ThemeModel } from './ThemeModel'

const store = 'https://www.torvale.sandbox'
const clickTime = expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
const cipher = createCipheriv('aes-128-ecb', Environment.cipherLinkKey, null)
/**
 * Hex is only a step: the table below turns it into base64url, which contains no "/" that would
 * split the code into two parts of the path.
 */
const encryptedPartner = cipher.update('ANA7', 'utf8', 'hex') + cipher.final('hex')
const getOpenedPages = () => stack.entries.map(({ name, params }) => ({ name, params })).slice(1)

// Without new controllers, a partner credited by one test would still be in `partnerLink` in the
// next, where a link without a partner expects an empty list.
beforeEach(() => {
  scope.checkoutController = new CheckoutController()
  scope.userController = new UserController()
  scope.navigatorState = new NavigatorStateKVO()
  scope.themeModel = new ThemeModel()
  Object.assign(Data.genericConfig, { habilitaOutlet: false, habilitaSorteio: false })
  void replaceAll('HomePage')
})

const product = (productId: number, partner?: string) => ({ name: 'ProductDetailPage', params: { productId, partner } })
const exclusive = (pplCode: string, partner?: string) => ({
  name: 'ProductDetailPage',
  params: { productId: 0, pplCode, partner },
})
/**
 * The links contain no title, so these pages get "Torvale". The ids are numbers, although parsed
 * links contain strings, because the page's address is read again before it opens.
 */
const category = { name: 'SubCategoriePage', params: { categoryId: 5, title: 'Torvale', slug: 'solda' } }
const subCategory = {
  name: 'SubCategorieProductsPage',
  params: { categoryId: 5, subCategoryId: 6, title: 'Torvale', slug: 'mascaras' },
}
const sector = {
  name: 'SectorProductsPage',
  params: { categoryId: 5, subCategoryId: 6, sectorId: 7, title: 'Torvale', slug: 'automaticas' },
}
const list = { name: 'FavoriteSharedPage', params: { list: 88 } }

// Each row has a path, its parsed link and the page that opens, or undefined if none does. In
// "/categorias/5//ANA7", the empty slug keeps its place, so the partner's code is still at
// position 3. Links to kits have no kind for partners, so `utm_source` turns them into "Parceiro"
// with an address that is parsed again on opening.
test.each([
  ['/produto/1001', ['Produto', '1001'], product(1001)],
  ['/produto/1001/1/8/furadeira', ['Produto', '1001'], product(1001)],
  ['/produto/1001/1/8/furadeira/ANA7', ['Parceiro_Afiliado', '1001', 'ANA7', clickTime], product(1001, 'ANA7')],
  ['/produto/1001?utm_source=ANA7', ['Prod_Parceiro', '1001', 'ANA7', clickTime], product(1001, 'ANA7')],
  ['/produto/1001?p=QUARENTA', ['Ppl', 'QUARENTA'], exclusive('QUARENTA')],
  ['/ppl/QUARENTA', ['Ppl', 'QUARENTA'], exclusive('QUARENTA')],
  ['/ppl/QUARENTA/ANA7', ['Parceiro', 'ANA7', clickTime, '/ppl/QUARENTA'], exclusive('QUARENTA', 'ANA7')],
  ['/categorias/5/solda', ['Categoria', '5', 'solda'], category],
  ['/categorias/5/solda/ANA7', ['Categ_Parceiro_Afiliado', '5', 'solda', 'ANA7', clickTime], category],
  ['/categorias/5//ANA7', ['Categ_Parceiro_Afiliado', '5', '', 'ANA7', clickTime], { name: 'SubCategoriePage' }],
  ['/subcategorias/5/6/mascaras', ['SubCategoria', '5', '6', 'mascaras'], subCategory],
  ['/subcategorias/5/6/mascaras/ANA7', ['SubCateg_Parceiro_Afiliado', '5', '6', 'mascaras', 'ANA7', clickTime], subCategory],
  ['/setor/5/6/7/automaticas', ['Setor', '5', '6', '7', 'automaticas'], sector],
  ['/setor/5/6/7/automaticas/ANA7', ['Sector_Parceiro_Afiliado', '5', '6', '7', 'automaticas', 'ANA7', clickTime], sector],
  ['/lista/88', ['SharedListFavorite', '88'], list],
  ['/lista/88/parceiro/ANA7', ['SharedListFavorite_Parc', '88', 'ANA7', clickTime], list],
  [
    '/monte-seu-negocio/grupo/3/kit/12',
    ['BuildBusiness', '3', '12'],
    { name: 'BusinessDetailPage', params: { group: 3, kit: 12 } },
  ],
  ['/monte-seu-negocio/grupo/3', ['BuildBusiness', '3', ''], { name: 'BusinessDetailPage', params: { group: 3 } }],
  [
    '/monte-seu-negocio/marcenaria/3/kit-basico/12',
    ['BuildBusiness', '3', '12'],
    { name: 'BusinessDetailPage', params: { group: 3, kit: 12 } },
  ],
  [
    '/monte-seu-negocio/marcenaria/3/kit-basico/12?utm_source=ANA7',
    ['Parceiro', 'ANA7', clickTime, '/monte-seu-negocio/marcenaria/3/kit-basico/12'],
    { name: 'BusinessDetailPage', params: { group: 3, kit: 12 } },
  ],
  ['/hotsite/super-ofertas', ['HotSite', 'super-ofertas'], { name: 'SearchPage', params: { hotSite: 'super-ofertas' } }],
  ['/busca?q=chave%20de%20fenda', ['Busca', 'chave de fenda'], { name: 'SearchPage', params: { brand: 'chave de fenda' } }],
  ['/seller/oficina-sul', ['Seller', 'oficina-sul'], { name: 'SellerPage', params: { id: 'oficina-sul' } }],
  ['/carrinho', ['Carrinho'], { name: 'CartPage', params: { isFromLink: true } }],
  ['/agendamentos', ['Frente'], { name: 'MyShedulesPage', params: { id: '000' } }],
  ['/pedidos/', ['Pagina', 'OrdersPage'], { name: 'OrdersPage' }],
  [
    '/pedidos/numero/7001',
    ['Pagina', 'OrdersPage', '/pedidos/numero/7001'],
    { name: 'OrdersPage', params: { orderCode: '7001' } },
  ],
  ['/preco-exclusivo/regras', ['Pagina', 'PplPage'], { name: 'PplPage' }],
  ['/pedidos?utm_source=ANA7', ['Parceiro', 'ANA7', clickTime, '/pedidos'], { name: 'OrdersPage' }],
  [
    '/busca?q=chave%20de%20fenda&utm_source=ANA7',
    ['Parceiro', 'ANA7', clickTime, '/busca?q=chave+de+fenda'],
    { name: 'SearchPage', params: { brand: 'chave de fenda' } },
  ],
  [
    '/hotsite/50%25-off?utm_source=ANA7',
    ['Parceiro', 'ANA7', clickTime, '/hotsite/50%25-off'],
    { name: 'SearchPage', params: { hotSite: '50%-off' } },
  ],
  // these pages need parameters that only the page before them can pass, so that one opens instead
  ['/carrinho/frete', ['Carrinho'], { name: 'CartPage' }],
  ['/produto/1001/avaliacoes', ['Produto', '1001'], product(1001)],
  [`/parceiro/${Buffer.from(encryptedPartner, 'hex').toString('base64url')}`, ['Affiliate_Parc', 'ANA7', clickTime], undefined],
  ['/?utm_source=ANA7', ['Parceiro', 'ANA7', clickTime], undefined],
])('the link %s opens its page and credits its partner', (path, parsedLink, page) => {
  expect(parseLink(store + path)).toEqual(parsedLink)
  expect(parseLink(location.origin + path)).toEqual(parsedLink)
  expect(parseLink(`torvale:/${path}`)).toEqual(parsedLink)

  // No `await` is needed: these links open their pages before the first pause in
  // `openPendingLink`, so the stack can be read at once.
  openParsedLink(parseLink(store + path))
  expect(getOpenedPages()).toEqual(page ? [expect.objectContaining(page)] : [])
  expect(scope.checkoutController.partnerLink).toEqual(
    path.includes('/parceiro') || parsedLink.includes('ANA7') ? ['ANA7', clickTime] : [],
  )
  // A link left in this field would open its page again at the next call of `openPendingLink`.
  expect(Data.recoverProductId).toEqual([])
})

// The first address only begins with the store's host, but hosts must match as a whole. "5%" is an
// invalid `%` code, which makes `decodeURIComponent` throw. "1e3" must not pass as the number
// 1000, nor "constructor", a name that plain objects inherit, as a known first word.
test.each([
  'https://www.torvale.sandbox.example.com/produto/1001',
  'https://example.com/?u=https://www.torvale.sandbox/produto/1001',
  'javascript:alert(1)',
  'torvale',
  '',
  `${store}/`,
  `${store}/produto/abc`,
  `${store}/produto/1e3`,
  `${store}/ppl/`,
  `${store}/categorias/5%/solda`,
  `${store}/lista/minha`,
  `${store}/parceiro/ANA7`,
  `${store}/constructor`,
])('the link %j opens nothing', link => {
  expect(parseLink(link)).toBeUndefined()
})

describe('campaigns that the store turns on and off', () => {
  test.each([
    ['Outlet', {}, []],
    ['Outlet', { habilitaOutlet: true }, [{ name: 'OutletPage', params: { isTab: true } }]],
    ['Outlet', { habilitaOutlet: true, habilitaSorteio: true }, [{ name: 'OutletPage', params: { isTab: false } }]],
    ['PushPrizeDraw', {}, []],
    // a guest must sign in first
    ['PushPrizeDraw', { habilitaSorteio: true }, [{ name: 'LoginPage', params: {} }]],
  ])('a link of the kind %s opens its page only if the switches allow it: %j', async (kind, switches, pages) => {
    Object.assign(Data.genericConfig, switches)
    await openParsedLink([kind])
    expect(getOpenedPages()).toEqual(pages)
  })

  test.each([
    ['opens its page', () => undefined, ['OutletPage']],
    ['opens nothing if the customer has opened another page', () => queueMicrotask(() => void push('CartPage')), ['CartPage']],
    ['opens nothing if the switches can’t be loaded', () => sandbox.drop('/config'), []],
  ])('a message about a campaign that has just begun %s', async (_, interfere, pages) => {
    sandbox.switch('habilitaOutlet', true)
    // This runs before the link is opened, yet `queueMicrotask` delays the push until the test
    // awaits. By then, `canOpenCampaignPage` has noted the home's id and started its request.
    // Without the delay, it would note the cart's id, see no change afterwards, and open the
    // outlet over the cart.
    interfere()
    await openParsedLink(['Outlet'])
    expect(getOpenedPages().map(({ name }) => name)).toEqual(pages)
  })
})

test('the link to the exclusive prices opens the current campaign', async () => {
  openParsedLink(['hotSitePPL'])
  await vi.waitFor(() => expect(getOpenedPages()).toEqual([{ name: 'PplHotSitePage', params: { id: 'ofertas-exclusivas' } }]))
})

test('a push message opens its page as a link does, and an invalid or foreign one opens nothing', async () => {
  InsiderConfiguration.init()
  const tap = (push: unknown, origin = location.origin) =>
    dispatchEvent(Object.assign(new MessageEvent('message', { data: { push } }), { origin }))
  // "toString" finds nothing because the kinds are in a `Map`, which has no inherited keys, unlike
  // a plain object. The id "x" and the missing code fail when the address built from them is read.
  for (const invalidMessage of [
    {},
    { action: 'toString' },
    { action: 'Produto', id: 'x' },
    { action: 'Ppl' },
    { action: { a: 1 } },
  ])
    tap(invalidMessage)
  tap({ action: 'Produto', id: 1001 }, 'https://example.com')
  tap({ action: 'Produto', id: 1001 })
  // Handling a message waits for an import, so a check right after the invalid taps would pass too
  // early. The valid tap comes last, and its product must be the only page.
  await vi.waitFor(() => expect(getOpenedPages()).toEqual([product(1001)]))
})

test('a locked app opens no link', () => {
  // The tests run as iOS, so `isLockApp` reads this minimum. The app's version is below 99, and
  // none is below 0.
  Data.appConfig.versionMinAppIOS = '99'
  openParsedLink(['Carrinho'])
  Data.appConfig.versionMinAppIOS = '0'
  expect(getOpenedPages()).toEqual([])
  // The link has stayed in `Data.recoverProductId`, because `openPendingLink` returns before
  // emptying that field if the app is locked.
  openPendingLink()
  expect(getOpenedPages()).toHaveLength(1)
})
