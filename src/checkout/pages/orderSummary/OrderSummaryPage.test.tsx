/*
 * Tests the last step of a purchase, from the review to the result page or the refusal.
 * `openReview` fills a cart in the sandbox shop, chooses delivery and payment through the checkout
 * controller, and opens the review; the tests then tap through the pages and compare texts. Some
 * also check what the sandbox has stored, such as the order or the invoice data. The refusals are
 * brought about by special coupons or by changing the catalogue after the review has opened.
 */
import { describe, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { changeProduct, createCardOfAna, drill, line, loadScreen, openPages, washer } from '#/checkout/controllers/fixtures'
import { setCoupon } from '#/checkout/controllers/operations/discounts'
import { setPayment } from '#/checkout/controllers/operations/payment'
import { findPlan, toCardWithPlan } from '#/checkout/controllers/payment/plans'
import type { PaymentMethod } from '#/checkout/models/Payment'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { expectTexts, fill, recordRequests, startShop, tap, walk } from '#/routes/pageTest'
import { type CatalogueProduct, findProduct } from '#sandbox/catalogue'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'

/**
 * Ana and Marcos are persons who sign in, while the third id is a company that Marcos buys for.
 */
const [ana, marcos, valeForte] = [1001, 1002, 2001]
const campinas = 3
const soldByOther = 1014
const sockets = 1011 // have an exclusive price

interface Purchase {
  customer?: number
  /** The customer, or one of their companies. */
  buyer?: number
  products?: CartProductModel[]
  payment?: PaymentMethod
  /** How many instalments Ana's card pays. */
  installments?: number
  /** The store where the order is picked up. */
  store?: number
  coupon?: string
}

/** Opens the review of a purchase. By default, Ana buys two washers by PIX. */
async function openReview({
  customer = ana,
  buyer = customer,
  products = [line(washer, 2)],
  payment = 'PX',
  installments,
  store,
  coupon,
}: Purchase = {}) {
  // The order of the steps matters: `checkoutId` is asserted to be set once the products are in
  // the cart, the buyer is assigned before the delivery options are loaded, and the payment is
  // chosen after the payment options and the coupon.
  await startShop({ customer })
  const { checkoutController: checkout } = scope
  for (const product of products) await checkout.addProductToCart(product)
  await CheckoutRepository.updateOrder(checkout.checkoutId!, buyer)
  const delivery = { clientId: buyer, zipCode: buyer === ana ? '01310100' : '13015904' }
  await loadScreen(checkout, 'opcoes-entrega', delivery)
  // Giving a `store` is what turns the purchase into a pickup; without one, the goods are sent to
  // the zip code above.
  await loadScreen(checkout, 'opcoes-pagamento', { ...delivery, isPickup: !!store, establishmentId: store })
  if (coupon) await setCoupon(checkout, coupon)
  const card = createCardOfAna({ slugCard: 'Visa' })
  // Without `installments` the list of cards stays empty, which suits PIX and billets. A card
  // purchase has to name a number for which `findPlan` has a plan.
  const cards = installments ? [toCardWithPlan(card, findPlan(installments)!)] : []
  expect(await setPayment(checkout, payment, cards)).toMatchObject({ response: true })
  // The payment page lies below the review, as it would after a real walk through the checkout.
  openPages(checkout, 'Paymentpage', 'OrderSummaryPage')
  await expectTexts(['Revise sua compra', 'Finalizar Compra'])
}

const home = 'Avenida Paulista, 1578 Compl. : Apto 72 Bela Vista CEP 01310-100 - São Paulo/SP'
const invoiceOfAna = 'Dados para Nota Fiscal Eletrônica Ana Souza Lima CPF: 529.982.247-25'
const company = 'Metalurgica Vale Forte Ltda CNPJ: 18.276.450/0001-77'

// The amounts must add up. By PIX: 2139.80 for two washers, less 160.00 for paying at once, less
// 213.98 for the coupon (10% of 2139.80), plus 27.10 freight, makes 1792.92. By card: one washer
// at 1069.90 plus 146.10 interest and 20.00 freight makes 1236.00, or 12 x 103.00. Each case lists
// what must and must not appear, first in the review, then in the result.
test.each<[string, Purchase, review: string[], notInReview: string[], result: string[], notInResult: string[]]>([
  [
    'by PIX, with a coupon',
    { coupon: 'TORVALE10' },
    [
      'Hidrovaz Qtd 2',
      `Detalhes da Entrega ${home} ANA SOUZA - (11) 98765-4321`,
      'Desconto de Cupom Você utilizou cupom de desconto no valor de R$ 213,98',
      invoiceOfAna,
      'Produtos (2) R$ 2.139,80 Desconto - R$ 160,00 Cupom de Desconto - R$ 213,98 Frete R$ 27,10 Total R$ 1.792,92',
    ],
    ['Detalhes da Retirada', 'Retire Grátis', 'Juros'],
    ['R$ 1.792,92 pelo pix à vista', 'BR.GOV.BCB.PIX', 'Pague até as'],
    ['Retire na Loja'],
  ],
  [
    'by card, with interest',
    { products: [line(washer)], payment: 'C', installments: 12 },
    ['Juros R$ 146,10 Frete R$ 20,00 Total R$ 1.236,00 12x R$ 103,00 no cartão de crédito'],
    ['à vista'],
    ['Você pagará 12 x R$ 103,00', 'Totalizando o valor de R$ 1.236,00', 'Aguarde...'],
    [],
  ],
  [
    'for a company',
    { customer: marcos, buyer: valeForte, payment: 'B' },
    [`Detalhes da Entrega ${company}`, 'Rua Doutor Quirino, 1001'],
    ['Dados para Nota Fiscal', 'Detalhes da NF'], // the invoice is always made out to the company
    ['no boleto à vista', '23790.'],
    ['Retire na Loja', 'Responda e ganhe'], // only persons are asked for their profession
  ],
  [
    'that a company picks up',
    { customer: marcos, buyer: valeForte, store: campinas },
    ['Detalhes da Retirada Retira - Torvale Campinas', `Detalhes da NF ${company}`],
    ['Detalhes da Entrega', 'Após confirmação'], // only a billet takes days to be confirmed
    ['pelo pix à vista'],
    [],
  ],
])('the review and the result of an order %s', async (_, purchase, review, notInReview, result, notInResult) => {
  sandbox.switch('tempoRetornoSocketCartao', 0) // the result opens without waiting for the bank
  await openReview(purchase)
  await tap('Ver detalhes') // expands the bar with the amounts
  await expectTexts(review, notInReview)
  await tap('Finalizar Compra')
  await expectTexts([...result, 'Detalhes do pedido'], notInResult)
  // These defaults must agree with those of `openReview`, with one difference: here a missing
  // `buyer` means Ana, whoever the customer is. A case with another customer therefore has to name
  // its buyer. A `storeId` of null stands for a delivery to an address.
  const { buyer = ana, store = null } = purchase
  expect(orders[0]).toMatchObject({ customer: buyer, deliveries: [{ storeId: store }] })
})

test('two deliveries, and the billet of another shop, which comes later', async () => {
  sandbox.switch('bitMktplacePix', false) // other shops create only billets
  // The drill and the other shop's product can't share a delivery, so the review counts two.
  await openReview({ products: [line(drill), line(soldByOther)], payment: 'B' })
  await tap('Ver detalhes da entrega')
  await expectTexts(['Entrega 01 de 02 Entrega em até', 'Entrega 02 de 02'])
  await tap('Finalizar Compra')
  // The result page opens before the billet exists, so its number must still be absent here.
  await expectTexts(['Buscando boleto, aguarde...'], ['23790.'])
})

test('the products of a PIX order get back into the cart only if the customer confirms that, and without the coupon', async () => {
  await openReview({ coupon: 'TORVALE10' })
  await tap('Finalizar Compra')
  await tap('Refaça seu pedido aqui.')
  await tap('Cancelar')
  await expectTexts(['R$ 1.792,92 pelo pix à vista'])
  // Cancelling the dialog must leave the cart as empty as the order left it.
  expect(scope.checkoutController.totalQuantity).toBe(0)
  await tap('Refaça seu pedido aqui.')
  await tap('Refazer pedido')
  // 2006.90 is the earlier total of 1792.92 plus the 213.98 that the coupon took off. Seeing it in
  // the cart and again at the payment shows that the coupon didn't come back with the products.
  await walk([
    ['Continuar a compra', ['Subtotal: R$ 2.006,90']],
    ['Continuar', ['Opções de Envio']],
    ['Continuar a compra', ['Total R$ 2.006,90', 'Tem Cupom ou Vale?']],
  ])
})

test('a farmer’s invoice data are saved, and the review shows them', async () => {
  // The record is fetched once and read again after each save, which works because the sandbox
  // changes this same object.
  const { record } = findCustomer(ana)!
  await openReview()
  await tap('Alterar informações da nota')
  await expectTexts(['Dados Nota Fiscal', '529.982.247-25'])
  await fill('Nome', 'Rita Souza')
  await fill('CPF', '111.444.777-35')
  await fill('Telefone', '(19) 91234-5678')
  await tap('Sou produtor rural')
  await fill('Inscrição Estadual', '110042490114')
  await tap('Continuar')
  await expectTexts(['Revise sua compra', 'Rita Souza CPF: 111.444.777-35'])
  // `toEqual` also fails on additional fields. The masks are gone by now: '(19) 91234-5678' is
  // stored as the area code '19' and the number '912345678', and the CPF as its eleven digits.
  expect(record.notaFiscal).toEqual({
    ...{ nome: 'Rita Souza', cpf: '11144477735', ddd: '19', telefone: '912345678' },
    ...{ produtorRural: true, inscricaoEstadual: '110042490114' },
  })
  await tap('Alterar informações da nota')
  await expectTexts(['Rita Souza', '110042490114'])
  // Clearing the box empties the registration as well, so the saved value must be '' and not the
  // old number.
  await tap('Sou produtor rural') // not any more
  await tap('Continuar')
  await expectTexts(['Revise sua compra'])
  expect(record.notaFiscal).toMatchObject({ nome: 'Rita Souza', produtorRural: false, inscricaoEstadual: '' })
})

describe('if an order is refused', () => {
  // The coupon is what makes the sandbox refuse the order, so each test picks its refusal by the
  // code it passes.
  const orderWith = async (coupon: string) => {
    changeProduct(washer, { stock: 50 }) // one of the coupons sells it out
    await openReview({ coupon })
    await tap('Finalizar Compra')
  }

  test('because a product is sold out, the customer can ask for a message once it is back', async () => {
    await orderWith('ESGOTOU')
    await expectTexts(['Ana, infelizmente não possuimos mais este item', 'Esgotado!'], ['O preço desse produto foi alterado'])
    // Recording starts just before the tap. `toMatchObject` compares the length of arrays too, so
    // a second request would fail the test.
    const alerts = recordRequests(/\/aviseme\//)
    await tap('Avise-me quando chegar')
    await expectTexts(['Assim que o produto estiver em nosso estoque, entraremos em contato com você.'])
    expect(alerts).toMatchObject([{ email: 'ana@torvale.sandbox', nome: 'Ana' }])
  })

  test('because a price has changed, the customer gets back to the cart with the new one', async () => {
    await orderWith('REAJUSTE')
    await expectTexts(['Ops! O preço desse produto foi alterado!'], ['Esgotado!', 'Avise-me quando chegar'])
    await tap('Atualizar e retomar minha compra')
    // One cent less than the 2006.90 that two washers cost without a coupon, so the old price
    // can't pass for the new one.
    await expectTexts(['Continuar a compra', 'Total R$ 2.006,89'])
  })

  // Read while the tests are being collected, because the table below needs its code; the product
  // must have an exclusive price by then.
  const { exclusivePrice } = findProduct(sockets)!
  // Each change makes just one condition fail: one unit in stock for two ordered, an exclusive
  // price that ended an hour ago, or a limit of one for two ordered. Setting `ppl` is what puts
  // the sockets into the cart at their exclusive price.
  test.each<[string, CartProductModel, Partial<CatalogueProduct>, text: string]>([
    ['there are fewer units', line(washer, 2), { stock: 1 }, 'Ops! só temos 1 unidade desse produto!'],
    [
      'an exclusive price has ended',
      { ...line(sockets), ppl: exclusivePrice!.code },
      { exclusivePrice: { ...exclusivePrice!, hoursLeft: -1 } },
      'Ops! O preço especial do produto expirou!',
    ],
    [
      'there are fewer units at an exclusive price',
      { ...line(sockets, 2), ppl: exclusivePrice!.code },
      { exclusivePrice: { ...exclusivePrice!, purchaseLimit: 1 } },
      'Ops! Já vendemos todas as unidades desse produto com preço especial!',
    ],
  ])('because %s, the customer reads that', async (_, product, change, text) => {
    await openReview({ products: [product] })
    // The catalogue changes after the review has opened, so the cart was filled on the old terms
    // and the conflict shows up when the order is sent.
    changeProduct(product.idProduct, change)
    await tap('Finalizar Compra')
    await expectTexts([text], ['Esgotado!', 'Avise-me quando chegar', 'O preço desse produto foi alterado'])
  })
})
