/*
 * Tests the product page as customers use it: by opening it, tapping texts, filling fields and
 * reading what is shown. Two tables of cases cover the texts for different kinds of product and
 * the ways to pay. The other tests follow an action to its end and compare the simulated service's
 * cart, its favourites or the recorded requests. The expected amounts depend on the sandbox's
 * products, so a change of prices there has to be repeated here.
 */
import { act, within } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { changeProduct } from '#/checkout/controllers/fixtures'
import { waitForIdleNetwork } from '#/core/repository/http'
import type { ProductPages } from '#/products/pages/product/table'
import { expectTexts, fill, getTop, openPageAs, recordRequests, tap } from '#/routes/pageTest'
import { findCart } from '#sandbox/checkout/carts'
import { importedFavorites } from '#sandbox/client/favorites'

/**
 * Partial, because some cases open the page by a price code and give no product id.
 */
type Params = Partial<ProductPages['ProductDetailPage']>

/**
 * Opens the page for a customer, or for a guest if none is given, and waits for the seller's line,
 * which is there even for products that cannot be bought.
 */
async function openProduct(params: Params, customer?: number) {
  // The 0 is just a default for cases with a price code alone; an id in params replaces it because
  // the spread comes later.
  await openPageAs(customer, 'ProductDetailPage', { productId: 0, ...params })
  await expectTexts(['Vendido e entregue por'])
}

/**
 * The ids of two customers. The page offers the second one the affiliate's sharing text instead of
 * the invitation to the programme.
 */
const [ana, elisa] = [1001, 1006]
const financing = 'Condições especiais para financiamento no Carnê ou BNDES'
/**
 * Expected where the product can be bought, and expected to be missing where it is sold out,
 * discontinued or no longer sold.
 */
const partsToBuy = ['Quantidade: ', 'Mais formas de pagamento', 'Consultar prazo e valor do frete', 'Programa de Afiliados']

// Each case has a name, the page's parameters, the customer, the texts that must appear and those
// that must not. The amounts belong together: from 6.469,90 to 5.649,90 the customer saves 820,00,
// which is 13% when rounded, and 6.079,90 in 12 instalments makes 506,66. The bundle of three
// items costs 229,90 + 61,90 + 27,90 = 319,70.
test.each<[string, Params, number | undefined, string[], string[]]>([
  [
    'that may be financed',
    { productId: 1018 },
    ana,
    [
      ...partsToBuy,
      'FRETE GRÁTIS TODO O BRASIL',
      'Termina em:',
      'DE: R$ 6.469,90 13% economize R$ 820,00',
      'R$ 5.649,90 já com 7% de desconto',
      'ou R$ 6.079,90 em até 12x de R$ 506,66 sem juros',
      'R$ 5.649,90 ou R$ 6.079,90 à prazo em até 12x de R$ 506,66 sem juros',
      'Ganhe 5.649 Kudora',
      'Vendido e entregue por Torvale',
      financing,
    ],
    ['Que pena', 'Preço exclusivo', 'Leve mais pague menos'],
  ],
  [
    'with two voltages, and others to buy with it',
    { productId: 1001 },
    undefined,
    [
      ...partsToBuy,
      'Maleta 110V - Brenork - BRDR-129',
      'Cod. 501001 Brenork',
      'Tensão 110 220',
      'DE: R$ 349,90 34% economize R$ 120,00',
      'R$ 229,90 já com 8% de desconto',
      'Jogo de Brocas Concreto 8 Peças - Lixandor por R$ 61,90',
      'Compre os 3 itens por R$ 319,70',
      'Tudo (37)',
      'Vídeos (4)',
      'Denise R. / Belo Horizonte - MG',
    ],
    [financing, 'FRETE GRÁTIS'],
  ],
  [
    'of another seller, for an affiliate',
    { productId: 1014 },
    elisa,
    ['Vendido e entregue por EPI do Vale', 'à vista no boleto ou em até 1x de R$ 14,90', 'Afiliado, compartilhe e ganhe!'],
    ['Torvale', 'Programa de Afiliados', 'DE:'],
  ],
  [
    'at the same price in instalments',
    { productId: 1023 },
    undefined,
    ['R$ 209,90 à vista no boleto, pix, ou em até 10x de R$ 20,99 sem juros', 'Preço à vista em 10x sem juros'],
    ['à prazo', 'de desconto à vista'],
  ],
  [
    'with lower prices for more units',
    { productId: 1009 },
    undefined,
    ['compre 1 por R$ 4,99 cada', 'compre 6 por R$ 4,74 cada (5% OFF)', 'compre 12 por R$ 4,49 cada (10% OFF)'],
    ['Incluir Garantia Estendida'],
  ],
  [
    'that is sold out',
    { productId: 1003 },
    undefined,
    [
      'Que pena! Produto sem estoque',
      'R$ 329,90',
      'Avisa-me quando chegar',
      'Politriz Angular 7" 1200W 220V - Vexi - VEPO-108B R$ 439,90 10x de R$ 47,99 no cartão',
    ],
    ['fora de linha', ...partsToBuy],
  ],
  [
    'that is discontinued, with its successor',
    { productId: 1004 },
    undefined,
    ['Produto está fora de linha', '18V 3/8" - Tolma - TOCO-136 R$ 389,90 10x de R$ 41,99 no cartão', 'Ganhe 389 Kudora'],
    ['sem estoque', 'Avisa-me quando chegar', 'Descrição do produto', ...partsToBuy],
  ],
  [
    'that is no longer sold',
    { productId: 1008 },
    undefined,
    ['Que pena! Produto está indisponível', 'Cod. 501008 Compresul', '25L 2HP 110V - Tolma - TOCO-116 R$ 969,90'],
    partsToBuy,
  ],
  [
    'at an exclusive price',
    { pplCode: 'TORVALE15' },
    undefined,
    ['Preço exclusivo Confira as regras', 'R$ 416,42 já com 7% de desconto', 'ou R$ 450,42 em até 10x de R$ 45,04'],
    ['R$ 489,90', 'Compre junto', 'Termina em:'],
  ],
  [
    'whose exclusive price has ended',
    { pplCode: 'VENCEU10' },
    undefined,
    ['Este preço exclusivo não está mais disponível.', 'R$ 499,90 já com 7% de desconto'],
    ['Confira as regras', 'R$ 424,92'],
  ],
  [
    'of the outlet',
    { pplCode: 'OUTLET30' },
    undefined,
    ['Termina em:', 'DE: R$ 719,90 R$ 503,93 já com 7% de desconto', 'ou R$ 545,93 em até 10x de R$ 54,59'],
    ['Preço exclusivo', 'Oferta encerrada'],
  ],
])('the page of a product %s', async (_, params, customer, texts, others) => {
  await openProduct(params, customer)
  await expectTexts(texts, others)
})

// Each case lists the card plans, the text expected for each other way to pay, and the ways that
// must not be offered. In the first case, 10 x 75,99 = 759,90, and the discount of 60 brings the
// single payment down to 699,90.
test.each([
  [
    'a discount for one payment by card',
    1026,
    [
      '1x de R$ 699,90 R$ 699,90 Desconto R$ 60,00',
      '10x de R$ 75,99 R$ 759,90 sem juros',
      '12x de R$ 71,81 R$ 861,72 com juros de 1.99% a.m.',
    ],
    { Pix: 'R$ 699,90 Pague com Pix', Boleto: 'R$ 699,90 O boleto será gerado' },
    [],
  ],
  ['another seller', 1014, ['1x de R$ 14,90 R$ 14,90 sem juros'], { Boleto: 'R$ 14,90 O boleto será gerado' }, ['Pix']],
])('the ways to pay for a product with %s', async (_, productId, plans, otherWays, missingWays) => {
  await openProduct({ productId })
  await tap('Mais formas de pagamento')
  // Card is selected at first, so its plans are visible without a tap.
  await expectTexts(plans, missingWays)
  for (const [way, text] of Object.entries(otherWays)) {
    await tap(way)
    // The plans are now expected to be gone, which proves that the detail was replaced and not
    // added to.
    await expectTexts([text], plans)
  }
})

/** Returns the cart's products, as the service has them, with their quantities, warranties and price codes. */
const getCartLines = () =>
  findCart(scope.checkoutController.checkoutId)?.lines.map(line => [
    line.product.code,
    line.quantity,
    line.warrantyId,
    line.priceCode,
  ])

// Follows one purchase through all its choices. The confirmation of the voltage is cancelled once,
// to show that the cart stays untouched until the customer agrees.
test('the cart gets the voltage, the units and the warranty that the customer has chosen; the freight is for all units', async () => {
  await openProduct({ productId: 1001 })
  await tap('Tensão 220')
  await expectTexts(['Maleta 220V - Brenork'])
  await tap('Incluir Garantia Estendida')
  await tap('+ 24 meses 10x de R$ 3,99')
  // Starting from one unit, three taps up and one down give 1 + 3 - 1 = 3.
  for (const change of ['Aumentar', 'Aumentar', 'Aumentar', 'Diminuir']) await tap(`${change} a quantidade`)
  // 687 is 3 x 229, a whole amount for each unit.
  await expectTexts(['3 unidades', 'Ganhe 687 Kudora', '+ 24 meses 10x de R$ 3,99 cada'])
  await fill('CEP', '69010-060')
  await tap('Calcular frete')
  await expectTexts(['Avenida Eduardo Ribeiro - Manaus/AM', 'Entrega Normal R$ 49,80'])
  await tap('Comprar')
  await expectTexts(['Você escolheu um produto com tensão: 220V'])
  await tap('Cancelar')
  // Waits until nothing on the page is busy, so that the next check cannot pass merely because a
  // request is still running.
  await vi.waitFor(() => expect(getTop().querySelector('[aria-busy=true]')).toBeNull())
  // Undefined means that the service has no cart at all for this checkout, not an empty one.
  expect(getCartLines()).toBeUndefined()
  await tap('Comprar')
  await expectTexts(['Você escolheu um produto'])
  await tap('Adicionar')
  await expectTexts(['Adicionado ao carrinho', 'Maleta 220V'])
  // The code 1002 belongs to the chosen voltage, although the page was opened with 1001. After it
  // come three units, the warranty's id and no price code.
  expect(getCartLines()).toEqual([[1002, 3, 10_022, null]])
})

test('"Compre junto" adds the ticked products, and the sheet recommends others at their cash price', async () => {
  await openProduct({ productId: 1001 })
  // The goggles are ticked at first, so this tap removes them: 319,70 - 27,90 = 291,80.
  await tap('Óculos de Proteção Antiembaçante - Botinar por R$ 27,90')
  await expectTexts(['Compre os 2 itens por R$ 291,80'])
  await tap('Comprar junto')
  await expectTexts(['2 Produtos foram adicionados ao carrinho', 'Antiembaçante - Botinar R$ 27,90'])
  // The sheet now recommends the goggles that were left out, and this adds them on their own.
  await tap('Adicionar ao carrinho')
  await tap('Adicionado') // does nothing
  // Lets open requests finish, and the page update with them, before the cart is read.
  await act(waitForIdleNetwork)
  const [drillBits, goggles] = [41_683, 30_344]
  // One unit of each shows that the tap on "Adicionado" did not add the goggles again.
  expect(getCartLines()).toEqual([1001, drillBits, goggles].map(code => [code, 1, null, null]))
})

test('the last unit of a product can be bought', async () => {
  // The stock has to change before the page opens, because the page loads the product then.
  changeProduct(1001, { stock: 1 })
  await openProduct({ productId: 1001 })
  await expectTexts(['Comprar', '1 unidade'], ['sem estoque'])
})

test('the stores for pickup, with their addresses', async () => {
  // The link to the stores is tapped only after the freight has been calculated for a postcode.
  // Both kinds of badge are expected, for a store nearby and for another one.
  await openProduct({ productId: 1015 })
  await fill('CEP', '01310-100')
  await tap('Calcular frete')
  await tap('Confira as regras e lojas disponíveis')
  await expectTexts([
    'Item perto de você Torvale Paulista',
    'Avenida Paulista, 900, Bela Vista - São Paulo - SP',
    'Item disponível na loja Torvale Campinas',
  ])
})

test('the name of another seller opens their products', async () => {
  await openProduct({ productId: 1014 })
  await tap('EPI do Vale')
  await expectTexts(['Todos os Produtos: EPI do Vale'])
})

test('a price for more units is chosen with a tap; an exclusive price is kept in the cart', async () => {
  await openProduct({ productId: 1009 })
  // A tap on the price line sets the quantity too: six units at 4,74, which is 4,99 less 5%.
  await tap('compre 6 por')
  await expectTexts(['6 unidades', 'R$ 4,74 ou R$ 4,74 em até 1x'])
  await openProduct({ pplCode: 'TORVALE15' })
  await tap('Comprar')
  await expectTexts(['Adicionado ao carrinho'])
  // The price code must reach the cart's line, as it is what ties the line to the exclusive price.
  expect(getCartLines()).toEqual([[1011, 1, null, 'TORVALE15']])
})

test('the store hears who waits for a sold-out product, and sends them offers only if they want that', async () => {
  // Recording starts before the page opens. The array is filled as requests are made, so it is
  // compared only at the end.
  const alerts = recordRequests(/aviseme\/esgotados$/)
  await openProduct({ productId: 1003 }, ana)
  await expectTexts(['Ana Souza Lima', 'ana@torvale.sandbox'])
  // The offers switch is left alone in the first round and tapped in the next two. The name is
  // emptied after a success but the switch keeps its state, so the rounds send false, true and
  // false; a switch that was reset would send true in the last one.
  for (const mustSwitch of [false, true, true]) {
    await fill('Nome', 'Oficina Lima')
    await fill('Endereço de e-mail', 'oficina@torvale.sandbox')
    if (mustSwitch) await tap('Desejo receber ofertas exclusivas')
    await tap('Enviar')
    // after a success, the form is empty
    await vi.waitFor(() => expect(within(getTop()).getByLabelText<HTMLInputElement>('Nome').value).toBe(''))
  }
  await expectTexts(['Assim que o produto estiver em nosso estoque, entraremos em contato com você.'])
  const alert = { codProduto: 1003, nome: 'Oficina Lima', email: 'oficina@torvale.sandbox' }
  // The number of requests must match exactly, but each may contain more fields than those named
  // here.
  expect(alerts).toMatchObject([
    { ...alert, receberEmail: false },
    { ...alert, receberEmail: true },
    { ...alert, receberEmail: false },
  ])
})

test('a request for financing names the customer, the product and its price', async () => {
  const requests = recordRequests(/financiamento\/bndes\/email$/)
  await openProduct({ productId: 1018 }, ana)
  await tap(financing)
  await expectTexts(['Ana Souza Lima', '(11) 987654321', 'ana@torvale.sandbox'])
  // The prefilled values are replaced, so the request below proves that the fields are sent and
  // not the customer's stored data.
  await fill('Nome completo', 'Oficina Lima')
  await fill('Telefone', '(21) 912345678')
  await fill('E-mail', 'oficina@torvale.sandbox')
  await tap('Enviar')
  await expectTexts(['Olá! Recebemos sua solicitação'])
  // Compares the whole body, so an additional field would fail the test. The price is the cash
  // price of 5.649,90, not the 6.079,90 in instalments.
  expect(requests).toEqual([
    {
      nome: 'Oficina Lima',
      email: 'oficina@torvale.sandbox',
      telefone: '(21) 912345678',
      codProduto: 1018,
      descricaoProduto: 'Gerador a Gasolina 7kVA Partida Elétrica - Brenork',
      valorProduto: 5649.9,
    },
  ])
})

/**
 * In this order after the product's code: the list price, the price in instalments and the cash
 * price. All three differ, so a mix-up would be noticed.
 */
const favorite = { codProduto: 1001, precoTabela: 349.9, precoVenda: 249.9, precoBoleto: 229.9 }

test('a favourite keeps its list price, its price in instalments and its cash price, also a guest’s until they sign in', async () => {
  // The pattern includes the method, so requests that merely read the favourites are not recorded.
  const savedFavorites = recordRequests(/^POST .*\/favoritos$/)
  await openProduct({ productId: 1001 }, ana)
  await tap('Adicionar aos favoritos')
  await expectTexts(['O produto foi adicionado com sucesso à Lista de desejos'])
  expect(savedFavorites).toMatchObject([favorite])

  // Opened again without a customer, so this favourite is a guest's and is confirmed with a
  // different text.
  await openProduct({ productId: 1001 })
  await tap('Adicionar aos favoritos')
  await expectTexts(['O produto foi adicionado com sucesso aos favoritos.'])
  await scope.userController.signIn(elisa)
  // Polls, because the import may end later than the sign-in. The list must contain exactly this
  // favourite, with its three prices intact.
  await vi.waitFor(() => expect(importedFavorites.get(elisa)).toEqual([favorite]))
})
