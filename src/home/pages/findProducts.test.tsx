/*
 * Opens whole pages as a guest or a customer and checks the text on screen, or the page on top of
 * the stack after a tap. Data comes from the sandbox; where a test needs special records, it
 * replaces an answer before it opens the page. Content arrives asynchronously, so direct lookups
 * are wrapped in `vi.waitFor`.
 */
import { fireEvent, within } from '@testing-library/preact'
import { describe, expect, test, vi } from 'vitest'
import type { PageName, Pages } from '#/routes/pages'
import { expectTexts, getTop, openPageAs, removeBlanks, tap } from '#/routes/pageTest'
import { stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'

/**
 * A customer's id, unrelated to the product code 1001 used below.
 */
const ana = 1001
/**
 * The customer who is blocked from writing in the live chat.
 */
const davi = 1005

describe('the home', () => {
  // The figures fit together: 1250 less 28% is 900, and 8 instalments of 125 make 1000. All
  // shelves can share one code, because repeated products are removed only within a shelf.
  const product = {
    codProduto: 1001,
    imagem1: '1001-1.svg',
    precoDe: 1250,
    descontoPromocao: 28,
    precoBoleto: 900,
    preco: 1000,
    installmentPaymentQuantity: 8,
    installmentPaymentValue: 125,
    pontosAVista: 450,
    estoque: 5,
    bitFreteGratisSulSudeste: true,
  }
  const shelf = (feature: string, title: string, nome: string, fields: object = {}) => {
    // `fields` is spread last, so a shelf can override the shared record, for example to switch
    // off its free delivery.
    const products = [{ ...product, nome, ...fields }]
    // Personal shelves show the reference and the other shelves show the recommendations, so
    // filling both with the same product lets one helper build either kind.
    return { feature, title, displays: [{ references: products, recommendations: products }] }
  }
  // Each product name is unique, which shows where a shelf ended up. The "Push" titles must match
  // the patterns in `recommendedShelves.ts`, while personal shelves are recognised by `feature`
  // alone and can go without a title.
  const shelves = [
    shelf('Push', 'Ofertas da Semana', 'Serra da semana'),
    shelf('Push', 'Ofertas do Dia', 'Serra do dia', { bitFreteGratisSulSudeste: false, entregaZuno: true }),
    shelf('Push', 'Festival de Frete Grátis', 'Serra do festival', { bitFreteGratis: true }),
    shelf('New4You', 'Novidades', 'Serra nova'),
    shelf('ViewPersonalized', '', 'Serra visitada'),
    shelf('PurchasePersonalized', '', 'Serra comprada'),
    shelf('CartPersonalized', '', 'Serra no carrinho'),
  ]

  function openHome(customer?: number) {
    // Must come before the page opens, since the home requests its shelves as soon as it is
    // mounted.
    sandbox.answer('/recomendacoes', 200, { results: { top: shelves } })
    return openPageAs(customer, 'HomePage')
  }

  const oldPrice = 'DE: R$ 1.250,00 28%'
  const prices = 'R$ 900,00 à vista no Pix ou no Boleto ou R$ 1.000,00 em 8x de R$ 125,00 sem juros no cartão'

  test('shows a customer the prices, the points and the free delivery of each product', async () => {
    await openHome(ana)
    // The festival product has both delivery flags set, yet only the label for all of Brazil is
    // expected. The new product's card leaves out the old price here, but its "Veja mais" page
    // shows it.
    await expectTexts([
      `FRETE GRÁTIS SUL E SUDESTE Serra da semana ${oldPrice} R$ 900,00 ou R$ 1.000,00 em até 8x de R$ 125,00 Ganhe 450 Kudora`,
      `Serra do dia ${oldPrice} ${prices} Ganhe 450 Kudora Produto com entrega`,
      `Serra do festival ${oldPrice} ${prices} Ganhe 450 Kudora FRETE GRÁTIS TODO O BRASIL`,
      `FRETE GRÁTIS SUL E SUDESTE Serra nova ${prices}`,
      `Você visitou FRETE GRÁTIS SUL E SUDESTE Serra visitada ${oldPrice} ${prices}`,
      'Você comprou - 28 % Serra comprada R$ 900,00 8 x R$ 125,00 no cartão',
      `Você quase comprou FRETE GRÁTIS SUL E SUDESTE Serra no carrinho ${oldPrice} ${prices}`,
      'Principais categorias Ferramentas Elétricas',
      'Compre por segmento Marcenaria',
    ])
    await tap('Veja mais')
    // The second list holds texts that must be absent; with a stock of 5, the product mustn't
    // appear as sold out.
    await expectTexts([`Acabou de chegar Serra nova ${oldPrice} ${prices}`], ['Ops, já vendemos o estoque'])
  })

  test('shows a guest no personal shelves, even if the service sends some, and no express delivery while it is off', async () => {
    // The product "Serra do dia" still carries `entregaZuno: true`, so its label can disappear
    // only because of this switch.
    sandbox.switch('habilitaEntregaZuno', false)
    await openHome()
    const others = ['Serra visitada', 'Serra comprada', 'Serra no carrinho', 'Produto com entrega']
    await expectTexts(['Serra da semana', 'Serra do dia'], others)
  })

  test.each([
    ['Ofertas exclusivas', 'PplHotSitePage', { id: 'ofertas-exclusivas' }],
    ['Torvale ao vivo', 'LivePage', { id: 'torvale-ao-vivo' }],
    ['Serra do dia', 'ProductDetailPage', { productId: 1001 }],
  ])('opens, after a tap on "%s", the %s', async (label, name, params) => {
    await openHome()
    // Banners are found by their alternative text, products by visible text. `getByText` throws
    // while neither exists, which makes `waitFor` try again.
    const find = () => within(getTop()).queryByAltText(label) ?? within(getTop()).getByText(label)
    fireEvent.click(await vi.waitFor(find))
    expect(stack.top).toMatchObject({ name, params })
  })
})

/**
 * The name is matched only at its start, so text after "Filtrar" doesn't matter.
 */
const openFilters = () => vi.waitFor(() => fireEvent.click(within(getTop()).getByRole('button', { name: /^Filtrar/ })))

test.each<[PageName, object, string]>([
  [
    'SearchPage',
    { text: 'furadeira de impacto' },
    'Furadeira de Impacto 3/8" 500W 220V - Brenork R$ 159,90 8 x R$ 22,49 no cartão',
  ],
  ['SearchPage', { hotSite: 'super-ofertas' }, 'Lixa Grão 80 - KVO DE: R$ 2,99 33% R$ 1,99'],
  [
    'SellerPage',
    { id: 'epi-do-vale' },
    'Luva de Segurança Nitrílica Tam. G - Botinar R$ 14,90 1 x R$ 14,90 no cartão Adicionar ao carrinho',
  ],
  [
    'SubCategorieProductsPage',
    { categoryId: 1, subCategoryId: 18 },
    'Serra Tico-Tico 400W 110V - Ferranzul DE: R$ 209,90 19% R$ 169,90',
  ],
  ['OutletPage', { isTab: false }, 'Escada de Alumínio 4 Degraus - Prumeta DE R$ 139,90 R$ 97,93'],
])('%s %j shows the cheapest product first if the customer chooses "Menor preço"', async (page, params, cheapest) => {
  await openPageAs<PageName>(ana, page, params as Pages[PageName])
  await openFilters()
  await tap(page === 'OutletPage' ? 'Ordernar por' : 'Ordenar por')
  await tap('Menor preço')
  // An empty string stands in until the first card exists, so the comparison below simply fails
  // and is repeated.
  const getFirstCard = () => removeBlanks(document.querySelector('article')?.textContent ?? '')
  await vi.waitFor(() => expect(getFirstCard()).toContain(removeBlanks(cheapest)))
})

test('the products of a sub-category can be limited to a sector, a brand and a price', async () => {
  await openPageAs(undefined, 'SubCategorieProductsPage', { categoryId: 1, subCategoryId: 18, title: '', slug: '' })
  await openFilters()
  // Each group's name is tapped before the option inside it: sector, brand, then price range.
  for (const name of ['Setores', 'Tupias', 'Marcas', 'KVO', 'Preço', 'R$ 0 - R$ 500']) await tap(name)
  const getNames = () => [...document.querySelectorAll('article h3')].map(({ textContent }) => textContent)
  const routers = ['Tupia Laminadora 1/4" 550W 220V - KVO', 'Tupia Laminadora 1/4" 550W 110V - KVO']
  // `toEqual` compares the entire list in order, so one product too many fails the test.
  await vi.waitFor(() => expect(getNames()).toEqual(routers))
})

describe('the outlet', () => {
  const drill = 'Furadeira de Impacto 1/2" 850W 220V - Vexi'

  const openOutlet = (customer?: number) => openPageAs(customer, 'OutletPage', { isTab: false })

  test('shows guests no offers', async () => {
    await openOutlet()
    // Forbidding "R$" rules out every price on the page, not just those of the offers.
    await expectTexts(['Este é um conteúdo exclusivo para membros!'], ['R$', 'Restam', 'Termina em'])
  })

  test('shows members both prices, and opens an offer at its exclusive price', async () => {
    await openOutlet(ana)
    // 30% off 429.90 gives 300.93, and the product page must repeat that price after the tap.
    await expectTexts([`30% Restam 12 unid. ${drill} DE R$ 429,90 R$ 300,93 à vista no Pix ou Boleto`])
    await tap(drill)
    await expectTexts(['Termina em:', 'DE: R$ 429,90 R$ 300,93'])
  })

  test('says how many units are left only if the store tells it, and when an offer has ended', async () => {
    // One unit needs the singular "Resta", and a quantity of 0 must show no count. The deadlines
    // lie far ahead and in the past, so the result doesn't depend on when the test runs.
    const results = [
      { produto: 'Serra', imagem1: '1.svg', quantidadeDisponivel: 1, dataLimite: '31/12/2999 23:59:59' },
      { codProduto: 1013, produto: 'Trena', imagem1: '2.svg', quantidadeDisponivel: 0, dataLimite: '31/12/2020 23:59:59' },
    ]
    sandbox.answer('/produtos/outlet', 200, { meta: { totalpages: 1, rpp: 20 }, results })
    await openOutlet(ana)
    await expectTexts(['Resta 1 unid. Serra', 'Trena', 'Oferta encerrada'], ['0 unid.'])
    await tap('Trena')
    expect(stack.top).toMatchObject({ params: { outletExpired: true }, memoryOnly: { card: undefined } }) // not with its old price
  })
})

test('the page about a seller shows each text under its title', async () => {
  await openPageAs(undefined, 'SellerPage', { id: 'epi-do-vale' })
  await tap('Ver mais informações')
  await tap('Políticas de Entrega')
  await tap('Políticas de Troca e Devolução')
  // Checked after all three taps, so opening one section mustn't close another.
  await expectTexts([
    'Quem somos A EPI do Vale atende oficinas',
    'Políticas de Entrega Enviamos em até dois dias úteis',
    'Políticas de Troca e Devolução Troca ou devolução em até sete dias',
  ])
})

test('the page of a store shows its address, its telephone and its hours', async () => {
  await openPageAs(undefined, 'StoresPage')
  // The list shows the street without its number; 900 and the postal code appear only in the
  // details.
  await expectTexts(['Torvale Paulista Avenida Paulista, Bela Vista, São Paulo-SP'])
  await tap('Mais detalhes')
  await expectTexts([
    'Avenida Paulista 900, Bela Vista São Paulo-SP - CEP: 01311000',
    '(11) 4002-0101',
    'Sábados das 08:00 às 13:00',
  ])
})

describe('a live sale', () => {
  const openLive = (customer?: number) => openPageAs(customer, 'LivePage', { id: 'torvale-ao-vivo' })

  test('shows the price of an offer only while it is active, and opens it at that price', async () => {
    await openLive()
    // In the ended and the upcoming offer, the status directly follows the brand and number, with
    // no price in between.
    await expectTexts([
      'Furadeira de Impacto 1/2" 850W 220V - Vexi Vexi 10596 R$ 429,90 R$ 300,93 Oferta ativa',
      'Martelete Perfurador SDS Plus 800W 2,7J com Maleta 110V - Tolma Tolma 11008 Oferta encerrada',
      'Martelete Perfurador SDS Plus 620W 2J 110V - Quarvo Quarvo 11386 Esta oferta estará ativa em breve',
    ])
    await tap('Furadeira de Impacto 1/2" 850W 220V - Vexi')
    await expectTexts(['Termina em:', 'DE: R$ 429,90 R$ 300,93'])
  })

  test.each([
    ['a customer', true, ana],
    ['a blocked customer', false, davi],
  ])('%s can write in the chat: %s', async (_, canWrite, customer) => {
    await openLive(customer)
    // Waiting for a chat message first matters for the blocked customer: otherwise the missing
    // input could pass merely because the chat hadn't loaded yet.
    await expectTexts(['Qual ferramenta abre a live?'])
    await vi.waitFor(() => expect(!!within(getTop()).queryByLabelText('Mensagem')).toBe(canWrite))
  })
})
