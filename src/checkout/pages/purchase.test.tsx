/*
 * Walks through whole purchases and through special cases of the cart, the delivery and the
 * payment, using the real pages against the sandbox's service. The helpers open the shop at a
 * certain stage, each building on the one before: cart, delivery, payment. From there, `walk`
 * performs a list of steps and checks the texts after them. Some tests then compare what the pages
 * have sent, or what the sandbox has stored, with the expected order. The clock is set before each
 * test, as many of the texts contain delivery days.
 */
import { act, within } from '@testing-library/preact'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { changeProduct, drill, hammer, line, washer } from '#/checkout/controllers/fixtures'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { expectTexts, fill, getTop, recordRequests, type Step, startShop, tap, walk } from '#/routes/pageTest'
import { push, replaceAll } from '#/routes/stack'
import { findProduct } from '#sandbox/catalogue'
import { findCart } from '#sandbox/checkout/carts'
import { orders, setPaymentState } from '#sandbox/checkout/orders'
import { findVoucher } from '#sandbox/checkout/vouchers'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'

/**
 * The customer decides much of what a test sees. Ana's address is in São Paulo and her saved cards
 * end in 1111 and 4444. The company has other vouchers and another card.
 */
const ana = 1001
const company = 1002
const customerInManaus = 1006

const gloves = 1014 // sold and delivered by another company
const mower = 1017 // a kit, with free shipping in the south only
const generator = 1018 // so heavy that it comes from another warehouse
/**
 * With three left, typing 9 as the quantity gives 3, so the products cost 3 x R$ 629,90 = R$
 * 1.889,70.
 */
const laser = 1022 // three left
/**
 * The product costs R$ 759,90, less R$ 60,00 in cash. With R$ 16,26 freight, one payment is R$
 * 716,16 and several are R$ 776,16. A voucher of R$ 25,00 lowers both: 1x R$ 691,16, or R$ 751,16
 * as 2x R$ 375,58.
 */
const cashOnCard = 1026 // costs the cash price, also for one payment by card

beforeEach(() => {
  // Each test runs on a Monday at ten o'clock, so that the deliveries always arrive on the same days. It is the latest Monday,
  // because the stand-ins' offers are made for today.
  const now = new Date()
  // `getUTCDay` counts from Sunday as 0, so the formula gives the days since Monday: 0 for Monday,
  // 2 for Wednesday, 6 for Sunday. If the result is below 1, `setUTCDate` goes back into the
  // previous month by itself.
  now.setUTCDate(now.getUTCDate() - ((now.getUTCDay() + 6) % 7))
  // 13:00 UTC is ten o'clock in São Paulo.
  now.setUTCHours(13, 0, 0, 0)
  // Only `Date` is replaced. `setTimeout` stays real, because otherwise the pages and `vi.waitFor`
  // would wait for a clock that nobody moves.
  vi.useFakeTimers({ now, toFake: ['Date'] })
})
afterEach(() => void vi.useRealTimers())

// The dates of the other vouchers depend on the day of the test.
Object.assign(findVoucher('VALEFORTE')!, { given: new Date('2026-03-04T12:00Z'), ends: new Date('2060-06-05T12:00Z') })

const openDetails = () => tap('Ver detalhes')

/**
 * Without a `customer` the shop is opened by a guest, whereas the helpers below use Ana by
 * default. The products are added one after another through the controller, and the cart's page
 * opens only when they are all in.
 */
async function openCart(products: CartProductModel[], customer?: number) {
  await startShop({ customer })
  for (const product of products) await scope.checkoutController.addProductToCart(product)
  // The navigation isn't awaited: the next line waits until the page shows its button.
  void replaceAll('CartPage')
  await expectTexts(['Continuar a compra'])
}

/**
 * Going through the home page takes the cart's page off the stack, so it is opened afresh and
 * shows what has changed outside it. The function doesn't wait, so the texts of the step that
 * calls it have to do that.
 */
function reopenCart() {
  void replaceAll('HomePage')
  void replaceAll('CartPage')
}

/**
 * Opens the delivery directly, without the page that offers warranties. A test that needs a
 * warranty sets `idWarranty` on the cart's line instead.
 */
async function openDelivery(products: CartProductModel[], customer = ana) {
  await openCart(products, customer)
  void push('OrderSelectDeliveryPage')
  await expectTexts(['Opções de Envio'])
}

/**
 * Goes on with the delivery that is preselected. The text it waits for belongs to the billet, so
 * this helper suits only carts that can be paid by billet.
 */
async function openPayment(products: CartProductModel[], customer = ana) {
  await openDelivery(products, customer)
  await tap('Continuar a compra')
  await expectTexts(['Aprovação em até 3 dias úteis'])
}

async function searchZipCode(zipCode: string) {
  await fill('Digite seu CEP', zipCode)
  await tap('Buscar')
}

/**
 * The code is typed exactly as given. One purchase passes 'valetudo ', in small letters and with a
 * space at the end, and expects the voucher VALETUDO to be applied.
 */
async function applyCoupon(code: string) {
  await fill('Insira seu cupom', code)
  await tap('Aplicar')
}

/**
 * Tells whether a way to pay can be tapped. `getByText` throws unless exactly one element matches,
 * so false means that the text is there but outside a button. Four generators at R$ 5.649,90 cost
 * R$ 22.599,60, which is above the limit of PIX, and the test expects false for 'Pix' and true for
 * 'Boleto'.
 */
const isButton = (text: string) => !!within(getTop()).getByText(text).closest('button')

/** `order` is what the service then has. `requests` contains, by the end of its path, the last request that the service has got. */
test.each<[string, CartProductModel[], Step[], order: object, requests: Record<string, object>]>([
  [
    'two drills, delivered, paid by PIX and a voucher',
    [line(drill, 2)],
    [
      [
        openDetails,
        [
          'Vendido e entregue por Torvale Incluir Garantia Estendida 2 R$ 229,90 ou R$ 249,90',
          'Produtos (2) R$ 459,80 ou R$ 499,80 à prazo',
          'Alterar o frete: R$ 15,49',
          'Total R$ 475,29 à vista no pix ou boleto ou R$ 515,29 à prazo em até 10x de R$ 51,53 sem juros',
        ],
      ],
      [
        'Continuar a compra',
        [
          '02 Itens - R$ 459,80 à vista ou R$ 499,80 a prazo',
          '+ 12 meses de Garantia 10x de R$ 2,29 cada',
          'Subtotal: R$ 475,29 à vista ou R$ 515,29 em até 10x de R$ 51,53 sem juros',
        ],
      ],
      [
        'Continuar',
        [
          'Endereço de entrega Avenida Paulista, 1578',
          'ANA SOUZA - (11) 98765-4321',
          'Escolher outro',
          'Entrega Única R$ 15,49 02 Furadeira de Impacto',
          'Receba em até 4 dias úteis R$ 15,49 Chegará entre quarta e sexta-feira',
          'Frete R$ 15,49 Total R$ 475,29',
        ],
        ['GARANTIA ESTENDIDA', 'Retira - '],
      ],
      [
        'Continuar a compra',
        [
          'Pix Aprovação instantânea R$ 475,29 à vista já com desconto de R$ 40,00',
          'Boleto Aprovação em até 3 dias úteis R$ 475,29 à vista já com desconto de R$ 40,00',
          'Novo cartão crédito R$ 515,29 em até 10x R$ 51,53',
          'Meus cartões em até 10x R$ 51,53',
        ],
      ],
      [
        'Tem Cupom ou Vale?',
        ['Valor: R$ 25,00 Disponível VALE25', 'Valor: R$ 5,00 Disponível VALESEMDATA'],
        ['VALEUSADO', 'VALEFORTE'],
      ],
      [
        'VALESEMDATA',
        ['Vale utilizado com sucesso', 'VALE APLICADO: VALESEMDATA desconto de R$ 5,00', 'Total R$ 470,29'],
        ['CUPOM'],
      ],
      [openDetails, ['Produtos (2) R$ 459,80 ou R$ 499,80 à prazo Vale compra - R$ 5,00 Frete R$ 15,49']],
      [
        'Pix',
        [
          'Detalhes da Entrega Avenida Paulista, 1578',
          'Pix Você pagará R$ 470,29',
          'Você utilizou vale compra no valor de R$ 5,00',
          'Total R$ 470,29 à vista no pix',
        ],
        ['Detalhes da Retirada', 'Boleto'],
      ],
      [
        'Finalizar Compra',
        ['Pague o Pix para efetivar sua compra.', 'R$ 470,29 pelo pix à vista', 'Copiar Código'],
        ['boleto', 'Retire na Loja'],
      ],
    ],
    {
      customer: ana,
      zipCode: '01310100',
      deliveries: [{ storeId: null, isExpress: false, lines: [{ quantity: 2, warrantyId: null }] }],
      payment: { type: 'PX', cards: [] },
      total: 470.29,
      amounts: { freight: 15.49, voucher: 5 },
    },
    {
      '/vale': { valorTotalProdutos: 515.29 },
      '/pagamento': { retiraCD: false },
      '/pedido/gravar': { cep: '01310100', retiraCD: false, idFilial: null },
    },
  ],
  [
    'a washer with a warranty, picked up in a store, paid by billet',
    [line(washer)],
    [
      ['Continuar a compra', ['01 Item - R$ 989,90 à vista', 'Subtotal: R$ 1.009,90 à vista']],
      ['+ 24 meses de Garantia', ['Subtotal: R$ 1.179,80 à vista']],
      ['Somente Garantia de fábrica', ['Subtotal: R$ 1.009,90 à vista']],
      ['+ 12 meses de Garantia', ['Subtotal: R$ 1.108,80 à vista ou R$ 1.188,80']],
      ['Continuar', ['GARANTIA ESTENDIDA', 'Frete R$ 20,00 Total R$ 1.108,80', 'Encontre a melhor loja para você!']],
      [
        'Retira Loja',
        [
          'Torvale Paulista Previsão de retirada em até 1 dia útil',
          'Avenida Paulista, 900, Bela Vista - São Paulo - SP Perto de você',
          'Torvale Campinas Previsão de retirada em até 4 dias úteis',
          'Avenida Francisco Glicério, 1046, Centro - Campinas - SP Disponível para retirada',
        ],
      ],
      ['Torvale Campinas'],
      [
        'Confirmar local',
        ['Retire Grátis Torvale Campinas', 'Frete Retire Grátis Retira - Torvale Campinas Total R$ 1.088,80'],
        ['Torvale Paulista', 'Receba em até'],
      ],
      [
        'Continuar a compra',
        [
          'Boleto Aprovação em até 3 dias úteis R$ 1.088,80 à vista já com desconto de R$ 80,00',
          'Novo cartão crédito R$ 1.168,80 em até 10x R$ 116,88',
        ],
      ],
      [openDetails, ['Garantia estendida (1) R$ 98,90 Frete Retire Grátis Retira - Torvale Campinas']],
      [
        'Boleto',
        [
          'Detalhes da Retirada Retira - Torvale Campinas Avenida Francisco Glicério, 1046',
          'Disponível para retirada em 4 dias úteis Após confirmação do pagamento',
          'Boleto Bancário Você pagará R$ 1.088,80',
          'Total R$ 1.088,80 à vista no boleto',
          'Dados para Nota Fiscal Eletrônica Ana Souza Lima CPF: 529.982.247-25',
        ],
        ['Detalhes da Entrega', 'Avenida Paulista', 'Pix'],
      ],
      [
        'Finalizar Compra',
        [
          'Status: Aguardando pagamento',
          'Pague o Boleto para efetivar sua compra.',
          'R$ 1.088,80 no boleto à vista',
          'Vencimento dia',
          '23790.', // the start of the number to pay
          'Imprimir boleto',
          'Retire na Loja',
          'Torvale Campinas Avenida Francisco Glicério, 1046',
        ],
        ['Pix', 'Avenida Paulista', 'Buscando boleto'],
      ],
    ],
    {
      customer: ana,
      deliveries: [{ storeId: 3, isExpress: false, lines: [{ quantity: 1, warrantyId: 10101 }] }],
      payment: { type: 'B', cards: [] },
      total: 1088.8,
      amounts: { freight: 0, warranties: 98.9, voucher: 0 },
    },
    { '/pedido/gravar': { retiraCD: true, idFilial: 103 }, '/pagamento': { retiraCD: true, idEstabelecimento: 3 } },
  ],
  [
    'three hammers, by express delivery, paid by a saved card in three instalments',
    [line(hammer, 3)],
    [
      [
        'Continuar a compra', // there is no warranty for a hammer
        ['R$ 19,90 Chegará ainda hoje', 'Entrega Única R$ 14,14 03 Martelo', 'Frete R$ 14,14 Total R$ 178,84'],
      ],
      ['Retira Loja'],
      ['Torvale Paulista'],
      ['Confirmar local', ['Frete Retire Grátis Retira - Torvale Paulista Total R$ 164,70']],
      [
        'Chegará ainda hoje', // the customer changes their mind
        ['Frete R$ 19,90 Total R$ 184,60 à vista no pix ou boleto ou R$ 199,60 à prazo'],
        ['Retira - '],
      ],
      ['Continuar a compra', ['Pix Aprovação instantânea R$ 184,60', 'Master Card **** **** **** 4444']],
      ['Tem Cupom ou Vale?'],
      ['VALE25', ['Total R$ 159,60']],
      ['Remover Cupom ou Vale'],
      ['Remover Cupom', ['Total R$ 184,60']],
      ['Master Card', ['Master Card **** 4444', '3x R$ 66,53 Total R$ 199,60 sem juros'], ['Visa', 'com juros']],
      ['3x R$ 66,53', ['Frete R$ 19,90 Total R$ 199,60 3x de R$ 66,53 sem juros']],
      ['Continuar', ['Complete com o código de segurança', 'Master Card **** 4444']],
      [() => fill('Código de Segurança *', '739')],
      [
        'Continuar',
        ['Master Card **** **** **** 4444 Você pagará 3 x R$ 66,53', 'Total R$ 199,60 3x R$ 66,53 no cartão de crédito'],
        ['Visa', 'Pix', 'Boleto', 'Detalhes da Retirada'],
      ],
      [
        'Finalizar Compra',
        ['Recebemos seu pedido', 'Você pagará 3 x R$ 66,53', 'Totalizando o valor de R$ 199,60'],
        ['Pix', 'Boleto', 'Não foi possível'],
      ],
    ],
    {
      customer: ana,
      zipCode: '01310100',
      deliveries: [{ storeId: null, isExpress: true, lines: [{ quantity: 3 }] }],
      payment: { type: 'CC', cards: [{ lastFour: '4444', installments: 3, installmentValue: 66.53 }] },
      total: 199.6,
      amounts: { freight: 19.9, voucher: 0 },
    },
    {
      '/pagamento': {
        installmentQuantity: 3,
        installmentValue: 66.53,
        salvaOpcaoZuno: true,
        strN: expect.not.stringContaining('4444'), // the data of a saved card are encrypted
      },
      '/vale': { salvaOpcaoZuno: true, opcaoAlternativa: false, retiraCD: false },
    },
  ],
  [
    'a hammer, delivered, paid by points and PIX',
    [line(hammer)],
    [
      [reopenCart, ['Alterar o frete: R$ 13,31']],
      ['Continuar a compra', ['Entrega Única R$ 13,31 01 Martelo']],
      ['Continuar a compra', ['Total R$ 68,21']],
      ['Utilizar Pontos', ['Você possui 12.500 Kudora', '1.647 Kudora = R$ 16,47 de desconto']],
      ['Utilizar Kudora', ['Total R$ 51,74']],
      ['Pix', ['Você utilizou pontos no valor de R$ 16,47', 'Total R$ 51,74 à vista no pix'], ['vale compra', 'cupom']],
      ['Finalizar Compra', ['R$ 51,74 pelo pix à vista']],
    ],
    { total: 51.74 },
    { '/pedido/gravar': { pontosSite: '1647' } },
  ],
  [
    'a hammer, delivered, paid wholly by a voucher',
    [line(hammer)],
    [
      ['Continuar a compra', ['Entrega Única R$ 13,31 01 Martelo']],
      ['Continuar a compra', ['Total R$ 68,21']],
      ['Tem Cupom ou Vale?'],
      [() => applyCoupon('valetudo '), ['VALE APLICADO: VALETUDO', 'Total R$ 0,00'], ['Novo cartão crédito', 'Meus cartões']],
      [() => expect([isButton('Pix'), isButton('Boleto')]).toEqual([false, false])],
      [
        'Continuar a compra',
        [
          'Pagamento realizado pelo Vale Compra',
          'Você utilizou vale compra no valor de R$ 73,21',
          'Total R$ 0,00 à vista no vale presente',
        ],
        ['Você pagará', 'cupom', 'Cupom'],
      ],
      ['Finalizar Compra', ['Pagamento recebido!'], ['R$', 'Aguardando pagamento']],
    ],
    { payment: { type: 'CP' }, total: 0, amounts: { voucher: 73.21 } },
    {},
  ],
])('a purchase from the cart to the result: %s', async (_, products, steps, order, requests) => {
  // Recording starts before the shop opens, so no request is missed. There is one list for each
  // key of `requests`, and it fills up while the steps run. The dollar sign ties the key to the
  // end of the path, which keeps '/pagamento' from matching a longer path that merely contains it.
  const sentContents = Object.keys(requests).map(path => recordRequests(new RegExp(`${path}$`)))
  sandbox.switch('tempoRetornoSocketCartao', 0) // the result opens without waiting for the bank
  await openCart(products, ana)
  // The totals can be followed by hand. Three hammers cost 3 x R$ 54,90 = R$ 164,70, and express
  // delivery makes that R$ 184,60. The voucher lowers it to R$ 159,60 until it is removed. By card
  // the total is R$ 199,60, so three instalments are R$ 66,53 each.
  await walk(steps)
  // This is registered after the steps, when `orders[0]` is the order just made, but before the
  // expectations, so that it also runs if one of them fails.
  onTestFinished(() => setPaymentState(orders[0]!, 'refused')) // gives the products, the voucher and the points back
  // `toMatchObject` ignores properties that `order` doesn't name, but arrays must have the same
  // length. `cards: []` therefore demands that no card was used, and one entry in `deliveries`
  // rules out a second delivery.
  expect(orders[0]).toMatchObject(order)
  // `Object.keys` and `Object.values` have the same order, so each list meets its own expectation.
  // If a request was never sent, `at(-1)` is undefined and the test fails. For the two drills,
  // '/vale' must contain 2 x R$ 249,90 + R$ 15,49 = R$ 515,29, the price by instalments and not
  // the cash price.
  expect(sentContents.map(contents => contents.at(-1))).toMatchObject(Object.values(requests))
})

// A step starts with a text to tap or a function to run. Then come the texts that must appear and,
// optionally, those that must not. The steps of a case build on each other: a coupon that is
// applied in one step still counts in the next, so their order can't be changed freely. The first
// step opens the shop, because these tests do nothing before `walk`.
test.each<[string, Step[]]>([
  [
    'a guest’s cart, until they type a postal code',
    [
      [() => openCart([line(hammer, 2)]), ['Simular Frete Total R$ 109,80 à vista'], ['Frete Grátis', 'Alterar o frete']],
      ['Simular Frete', ['ex.: 12345-678'], ['Opções de entrega']],
      [
        () => searchZipCode('13010-111'),
        [
          'Rua Barão de Jaguara, Centro, Campinas - SP',
          'R$ 19,90 Válido para pagamentos aprovados hoje Chegará ainda hoje',
          'Entrega Normal R$ 13,73 Chegará entre quarta e sexta-feira',
          'Retira Loja Grátis Retire grátis a partir de amanhã',
        ],
        ['frete em exceção'],
      ],
      ['Continuar', ['Alterar o frete: R$ 13,73 Total R$ 123,53 à vista no pix ou boleto']],
      ['R$ 13,73', ['Campinas - SP']],
      [() => searchZipCode('01310-999'), ['Frete não calculado'], ['Campinas', 'Entrega Normal', 'Grátis']],
      ['Continuar', ['Simular Frete Total R$ 109,80'], ['Frete Grátis']],
    ],
  ],
  [
    'the freight of a mower, which is free in the south only',
    [
      [() => openCart([line(mower)], ana), ['FRETE GRÁTIS - SUL E SUDESTE', 'Alterar o frete: Frete Grátis Total R$ 1.129,90']],
      ['Frete Grátis', ['Entrega Normal Frete Grátis', 'Retira Loja Grátis'], ['frete em exceção']],
      [
        () => searchZipCode('69010-060'),
        ['Manaus - AM', 'Entrega Normal R$ 75,98', 'Produto com frete em exceção'],
        ['Retira Loja', 'Grátis', 'Chegará ainda hoje'],
      ],
      ['Continuar', ['Alterar o frete: R$ 75,98']],
      [
        async () => {
          // The hammer is added without the page's knowledge, hence the reopening. The freight of
          // R$ 75,98 shows that the postal code typed before still counts, as the mower travels
          // free to Ana's own address. The total is R$ 1.129,90 + R$ 54,90 + R$ 75,98 = R$
          // 1.260,78.
          await scope.checkoutController.addProductToCart(line(hammer))
          reopenCart()
        },
        ['Alterar o frete: R$ 75,98 Total R$ 1.260,78'],
      ],
    ],
  ],
  [
    'a cart with another seller’s product, and a warranty',
    [
      [
        () => openCart([line(gloves, 3), { ...line(washer, 2), idWarranty: 10101 }], ana),
        [
          'Vendido e entregue por EPI do Vale 3 R$ 14,90 à vista em 12x sem juros',
          'Vendido e entregue por Torvale Selecionada: 12 Meses - 12x R$ 8,24 cada 2 R$ 989,90 ou R$ 1.069,90',
        ],
        ['Entrega Única'],
      ],
      ['Você tem um alerta à respeito do seu carrinho', ['foi desativada pois ocorreu uma quebra de entrega'], ['elegíveis']],
      [
        openDetails,
        [
          'Entrega 2 Chega entre quarta e sexta-feira',
          'Produtos (5) R$ 2.024,50 ou R$ 2.184,50 à prazo',
          'Garantia estendida (2) R$ 197,80',
        ],
      ],
      ['Selecionada: 12 Meses - 12x R$ 8,24 cada'],
      ['+ 24 meses 12x de R$ 14,16 cada', ['Selecionada: 24 Meses - 12x R$ 14,16 cada', 'Garantia estendida (2) R$ 339,80']],
      ['Selecionada: 24 Meses - 12x R$ 14,16 cada'],
      ['Com Garantia de Fábrica', ['Incluir Garantia Estendida', 'Total R$ 2.064,66'], ['Selecionada', 'Garantia estendida (']],
    ],
  ],
  [
    'a cart whose quantities change',
    [
      [() => openCart([line(laser, 2)], ana), ['2 R$ 629,90 ou R$ 679,90']],
      [openDetails, ['Produtos (2) R$ 1.259,80']],
      ['Aumentar a quantidade', ['Produtos (3) R$ 1.889,70']],
      ['Diminuir a quantidade', ['Produtos (2) R$ 1.259,80']],
      [() => tap('Quantidade: 2, alterar')],
      [() => fill('Quantidade', '9')],
      [() => act(() => document.querySelector<HTMLElement>('input:focus')!.blur()), ['Limite do produto excedido']],
      ['Ok', ['Produtos (3) R$ 1.889,70']],
    ],
  ],
  [
    'a cart with an exclusive price, of which fewer units are left',
    [
      [
        () => openCart([line(hammer), { ...line(1011, 2), ppl: 'TORVALE15' }], ana),
        ['Preço exclusivo Jogo de Soquetes', '2 R$ 416,42 ou R$ 450,42'],
        ['Produto esgotado', 'Quantidade disponível'],
      ],
      ['Você tem um alerta à respeito do seu carrinho', ['alguns produtos em seu carrinho não são elegíveis']],
      [
        () => {
          changeProduct(hammer, { stock: 0 })
          // The spread keeps the other fields of the exclusive price, which the new object would
          // otherwise lack. The cart holds two units, so a limit of 1 leaves fewer than the
          // customer wants.
          changeProduct(1011, { exclusivePrice: { ...findProduct(1011)!.exclusivePrice!, purchaseLimit: 1 } })
          reopenCart()
        },
        ['Produto esgotado 1 R$ 54,90', 'Quantidade disponível: 1'],
      ],
    ],
  ],
  [
    'a delivery in two parts, or in one part but later',
    [
      [
        () => {
          // The generator's free shipping is turned off before it goes into the cart, so that the
          // two ways of delivery differ in price.
          changeProduct(generator, { freeShipping: 'none', freeShippingText: '' })
          // The products cost R$ 5.649,90 + R$ 229,90 = R$ 5.879,80. In two parts the freight is
          // R$ 62,10 + R$ 14,20 = R$ 76,30, and the total R$ 5.956,10. In one part it is R$ 62,10,
          // and the total R$ 5.941,90.
          return openDelivery([line(generator), line(drill)])
        },
        [
          'Entrega Fracionada em 2 envios R$ 76,30',
          'Entrega 1 01 Gerador',
          'Entrega 2 01 Furadeira',
          'R$ 14,20 Chegará',
          'Total R$ 5.956,10',
        ],
      ],
      ['Entrega Única', ['Receba em até 7 dias úteis R$ 62,10', 'Frete R$ 62,10 Total R$ 5.941,90']],
      ['Continuar a compra', ['Pix Aprovação instantânea R$ 5.941,90']],
    ],
  ],
  [
    'a delivery to a company',
    [
      [
        () => openDelivery([line(drill)], company),
        ['Endereço de empresa Metalurgica Vale Forte Ltda CNPJ: 18.276.450/0001-77 Rua Doutor Quirino, 1001'],
        ['Endereço de entrega'],
      ],
      ['Continuar a compra', ['American Express **** **** **** 0005']],
      ['Tem Cupom ou Vale?', ['Data: 04/03/26 Validade: 05/06/60 Valor: R$ 80,00 Disponível VALEFORTE'], ['VALE25', 'VALEPEDRA']],
    ],
  ],
  [
    'a delivery to Manaus, where there is neither a store nor an express delivery',
    [
      [
        () => openDelivery([line(hammer)], customerInManaus),
        ['Entrega Única R$ 36,49', 'Receba em até 10 dias úteis'],
        ['Retira Loja', 'ainda hoje', 'Escolher outro'],
      ],
    ],
  ],
  [
    'the payment of an order whose cash price changes',
    [
      [() => openPayment([line(drill)]), ['Total R$ 244,10']],
      [() => void Object.assign(findCart(scope.checkoutController.checkoutId)!.lines[0]!, { cashPrice: 239.9 })],
      ['Pix', ['O valor da compra mudou: agora é R$ 254,10 à vista ou R$ 264,10 a prazo.', 'Total R$ 254,10']],
      ['Pix', ['Você pagará R$ 254,10']],
    ],
  ],
  [
    'the payment of an order above the limit for PIX',
    [
      [
        () => openPayment([line(generator, 4)]),
        ['O pagamento via PIX é habilitado somente para valores menores do que R$ 20.000,00.'],
      ],
      [() => expect([isButton('Pix'), isButton('Boleto')]).toEqual([false, true])],
    ],
  ],
  [
    'the payment of another seller’s product, if that takes no PIX',
    [
      [
        () => {
          // The setting must be off before the shop opens. It matters only because the gloves come
          // from another seller. Billet has a setting of its own and stays, which `openPayment`
          // relies on.
          sandbox.switch('bitMktplacePix', false)
          return openPayment([line(gloves, 4)])
        },
        ['Boleto', 'Novo cartão crédito R$ 72,72 em até 3x R$ 24,24'],
        ['Pix Aprovação'],
      ],
    ],
  ],
  [
    'an order with points, which can’t be combined with a coupon',
    [
      [() => openPayment([line(washer)]), ['Total R$ 1.009,90', 'Tem Cupom ou Vale?']],
      ['Utilizar Pontos', ['Você possui 12.500 Kudora', '12.500 Kudora = R$ 125,00 de desconto'], ['remover']],
      ['Utilizar Kudora', ['Pontos aplicados com sucesso', 'Total R$ 884,90', 'Remover Pontos']],
      [openDetails, ['Kudora - R$ 125,00 Frete R$ 20,00'], ['Cupom de Desconto', 'Vale compra']],
      ['Tem Cupom ou Vale?', ['Não é possível utilizar cupom em conjunto com pontos.']],
      ['Cancelar', ['Total R$ 884,90']],
      ['Remover Pontos', ['Deseja remover seus pontos?']],
      ['Remover Kudora', ['Pontos removidos com sucesso', 'Total R$ 1.009,90', 'Utilizar Pontos']],
    ],
  ],
  [
    'an order with a coupon',
    [
      [() => openPayment([{ ...line(drill), idWarranty: 10011 }]), ['Total R$ 267,00']],
      ['Tem Cupom ou Vale?', ['Selecione um vale ou digite seu cupom']],
      [() => applyCoupon('VENCIDO'), ['Cupom expirado.']],
      [() => applyCoupon('OFICINA50'), ['Cupom válido para compras a partir de R$ 300,00.'], ['Cupom expirado.']],
      [
        () => applyCoupon('TORVALE10'),
        ['Cupom utilizado com sucesso', 'CUPOM APLICADO: TORVALE10 desconto de R$ 24,99', 'Total R$ 242,01'],
        ['Utilizar Pontos', 'VALE APLICADO'],
      ],
      [openDetails, ['Cupom de Desconto - R$ 24,99 Garantia estendida (1) R$ 22,90'], ['Vale compra', 'Kudora']],
      ['Remover Cupom ou Vale', ['Deseja remover seu cupom de desconto?']],
      ['Remover Cupom', ['Cupom removido com sucesso', 'Total R$ 267,00', 'Utilizar Pontos'], ['TORVALE10']],
      ['ver regras', ['Não, somente um cupom ou vale pode ser aplicado']],
    ],
  ],
  [
    'a billet, which is too slow for the express delivery',
    [
      [() => openDelivery([line(hammer)])],
      ['Chegará ainda hoje', ['Frete R$ 19,90 Total R$ 74,80']],
      ['Continuar a compra', ['Total R$ 74,80']],
      ['Boleto', ['Entrega Normal Receba em até 4 dias úteis Após confirmação do pagamento R$ 13,31']],
      ['Escolher outro método de pagamento', ['Total R$ 74,80']],
      ['Boleto'],
      ['Sim, continuar com a Entrega Única', ['Boleto Bancário Você pagará R$ 68,21']],
    ],
  ],
  [
    'a new card, if the customer then wants to pay with two',
    [
      [() => openPayment([line(washer)])],
      ['Novo cartão crédito'],
      [() => fill('Nome do Titular *', 'ANA S LIMA')],
      ['Pagamento com 2 cartões', ['ANA S LIMA', 'Dados do segundo cartão']],
    ],
  ],
  [
    'instalments with a voucher, if one payment by card costs the cash price',
    [
      [
        () => openPayment([line(cashOnCard)]),
        ['Novo cartão crédito R$ 776,16 em até 10x R$ 77,62 ou 1x de R$ 716,16 já com desconto de R$ 60,00'],
      ],
      ['Tem Cupom ou Vale?'],
      ['VALE25', ['Total R$ 691,16']],
      [
        'Visa',
        [
          '1x R$ 691,16 Total R$ 691,16 Desconto de R$ 60,00',
          '2x R$ 375,58 Total R$ 751,16 sem juros',
          '12x R$ 70,99 Total R$ 851,88 com juros de 1.99% a.m.',
          'Total R$ 691,16 em 1x no cartão de crédito ou R$ 751,16 à prazo em até 10x de R$ 75,12 sem juros',
        ],
      ],
      [openDetails, ['Produtos (1) R$ 759,90 Desconto - R$ 60,00 Frete R$ 16,26 Vale Compra - R$ 25,00']],
    ],
  ],
])('%s', (_, steps) => walk(steps))

/**
 * Leaves out the security code, because the page for two cards has two fields with that label and
 * the test has to say which one it means. The number ends in 4585, by which the tests recognise
 * the card later.
 */
async function typeNewCard() {
  await fill('Número do Cartão *', '4929 7712 3300 4585')
  await fill('Nome do Titular *', 'ANA S LIMA')
  await fill('Validade *', '05/40')
  await fill('CPF do Titular do Cartão *', '529.982.247-25')
  await fill('Telefone de Contato *', '(11) 98765-4321')
}

/** Returns the last digits of Ana's saved cards. */
const getSavedCards = () => findCustomer(ana)!.cards.map(({ numeroCartao }) => numeroCartao.slice(-4))

test.each([
  ['is saved if the customer wants that', true],
  ['isn’t saved unasked', false],
])('a new card %s', async (_, isWanted) => {
  await openPayment([line(washer)])
  // If the customer doesn't want to save the card, the step returns false without tapping
  // anything. The interest is what the plan costs beyond the price by instalments: 12 x R$ 103,00
  // = R$ 1.236,00, less R$ 1.089,90, is R$ 146,10.
  await walk([
    ['Novo cartão crédito', ['Salvar dados para próxima compra']],
    [typeNewCard],
    [() => fill('Código de Segurança *', '739')],
    [() => isWanted && tap('Salvar dados para próxima compra')],
    ['Continuar', ['Visa **** 4585', '12x R$ 103,00 Total R$ 1.236,00 com juros de 1.99% a.m.']],
    ['12x R$ 103,00', ['Total R$ 1.236,00 12x de R$ 103,00 Continuar']],
    [openDetails, ['Juros R$ 146,10']],
    ['Continuar', ['Visa **** **** **** 4585 Você pagará 12 x R$ 103,00']],
  ])
  // The whole list is compared, so a card saved twice would fail as well. The case without saving
  // expects no 4585, which means that the card saved by the other case must be gone when this one
  // starts.
  expect(getSavedCards()).toEqual(isWanted ? ['1111', '4444', '4585'] : ['1111', '4444'])
})

// Each case says how the second card is entered, its last digits, and which cards are saved
// afterwards.
test.each<[string, Step[], lastFour: string, savedCards: string[]]>([
  ['a saved one', [['usar meus cartões salvos', ['Master Card']], ['Master Card']], '4444', ['1111', '4444']],
  [
    'a new one, which the customer wants to save',
    [[typeNewCard], ['Salvar dados para próxima compra']],
    '4585',
    ['1111', '4444', '4585'],
  ],
])('two cards pay the amounts that the customer has chosen. The second card is %s', async (_, steps, lastFour, savedCards) => {
  // Both cards have fields with these labels. `fill` takes the first card's field unless it gets
  // the index 1 for the second.
  const [codeLabel, amountLabel, plansLabel] = [
    'Código de Segurança *',
    'Valor a ser descontado nesse cartão *',
    'Quantidade de Parcelas *',
  ]
  // This is a function so that the field is looked up at each attempt, even if the page has
  // replaced it.
  const getAmountField = () => within(getTop()).getAllByLabelText<HTMLInputElement>(amountLabel)[0]!
  const payments = recordRequests(/\/pagamento$/)
  await openPayment([line(washer)])
  // The first card may take at most the cash total, so R$ 1.020,00 is refused although the price
  // by instalments is R$ 1.089,90. The test then waits until the field is empty, because the
  // page's reset could otherwise wipe out the next amount. With R$ 400,00 on the first card, R$
  // 689,90 is left for the second: three instalments of R$ 229,97.
  await walk([
    ['Visa', ['Visa **** 1111']],
    ['Pagamento com 2 cartões', ['Dados do segundo cartão']],
    ...steps,
    [() => fill(codeLabel, '739')],
    [() => fill(codeLabel, '841', 1)],
    [() => fill(amountLabel, 'R$ 1.020,00'), ['excede o valor total à vista (R$ 1.009,90)']],
    ['Cancelar', ['Dados do segundo cartão']],
    [() => vi.waitFor(() => expect(getAmountField().value).toBe(''))],
    [
      () => fill(amountLabel, 'R$ 400,00'),
      ['2x R$ 200,00 sem juros - Total R$ 400,00', '12x R$ 37,80 com juros de 1.99% a.m. - Total R$ 453,60'],
    ],
    [() => fill(plansLabel, '2x R$ 200,00 sem juros - Total R$ 400,00'), ['3x R$ 229,97 sem juros - Total R$ 689,90']],
    [() => fill(plansLabel, '3x R$ 229,97 sem juros - Total R$ 689,90', 1)],
    [openDetails, ['Total R$ 1.089,90']],
    [
      'Continuar',
      [
        'Visa **** **** **** 1111 Você pagará 2 x R$ 200,00',
        `**** **** **** ${lastFour} Você pagará 3 x R$ 229,97`,
        `Total R$ 1.089,90 2x R$ 200,00 em seu cartão final 1111 3x R$ 229,97 em seu cartão final ${lastFour}`,
      ],
    ],
  ])
  // The stored amounts must add up to the price by instalments: 400 + 689,90 = 1.089,90. The order
  // matters too, as the card chosen first comes first.
  expect(findCart(scope.checkoutController.checkoutId)!.payment!.cards).toMatchObject([
    { lastFour: '1111', installments: 2, total: 400 },
    { lastFour, installments: 3, total: 689.9 },
  ])
  // The codes must arrive with the right card: 739 with the first, 841 with the second. The first
  // card is a saved one, so its last digits must not be readable in `strN`. The second may be new
  // or saved, so only its code is compared.
  expect(payments.at(-1)).toMatchObject({
    pagamentoDoisCartoes: [{ strDg: '739', strN: expect.not.stringContaining('1111') }, { strDg: '841' }],
  })
  expect(getSavedCards()).toEqual(savedCards)
})
