/*
 * Drives the sandbox app in-process through its `fetch`, from an empty cart to a placed order, and
 * checks the JSON that comes back. `fillCart` starts a purchase and stores its cart and customer
 * in `checkoutId` and `buyer`, which `resume`, `pay` and `placeOrder` then read. So a test fills a
 * cart first, and tests that share these variables can't run concurrently. Orders and points live
 * in module state that isn't reset between tests, so an expected balance depends on what earlier
 * tests have bought.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { findProduct } from '../catalogue'
import { encrypt } from '../client/cipher'
import { environment } from '../environment'
import { sandbox } from '../index'
import { orders, setPaymentState } from './orders'

/**
 * Returns only the `results` of the answer and ignores the HTTP status, so an answer without
 * `results` gives undefined. The address starts with the host of the service and has no scheme.
 */
async function ask(method: string, address: string, body?: object) {
  const headers = { authorization: `Bearer ${environment.BEARER_TOKEN}` }
  const request = new Request(`https://${address}`, { method, headers, body: body && JSON.stringify(body) })
  return (await (await sandbox.fetch(request)).json()).results
}

const ana = { code: 1001, zipCode: '01310100' }
const company = { code: 2001, zipCode: '13015904' }
/**
 * The choice of an ordinary delivery. `resume` and `pay` both start from it, because a payment is
 * refused when its choice leads to another freight than the cart's.
 */
const noChoice = { retiraCD: false, idEstabelecimento: null, opcaoAlternativa: false, salvaOpcaoZuno: false }

let checkoutId: number
let buyer = ana

async function fillCart(customer: typeof ana, ...products: number[]) {
  buyer = customer
  checkoutId = (await ask('POST', 'checkout.sandbox/carrinho/persistir', {})).value
  // One request at a time, so that the products are added in the given order.
  for (const idSku of products) await ask('POST', 'checkout.sandbox/carrinho/produto', { checkoutId, idSku, quantity: 1 })
  await ask('PUT', 'checkout.sandbox/carrinhosessao/cliente', { checkoutId, customerId: customer.code })
  return resume()
}

const resume = (choice: object = {}) =>
  ask('POST', 'checkout.sandbox/carrinho/produto/checkout/v2', {
    checkoutId,
    cep: buyer.zipCode,
    calculaFrete: true,
    mostraOpcaoZuno: true,
    ...noChoice,
    ...choice,
  })

/**
 * The ids have to match `paymentIds` in payments.ts, or the payment is refused because of the
 * field `paymentId`.
 */
const pix = { type: 'PX', paymentId: 33 }
const billet = { type: 'B', paymentId: 12 }
const pay = (payment: object) =>
  ask('POST', 'checkout.sandbox/pagamento', { checkoutId, codCliente: buyer.code, cep: buyer.zipCode, ...noChoice, ...payment })

/**
 * Sends no pickup store and no points by default. The service reads missing fields as none, so a
 * cart with either needs them in `fields`.
 */
const placeOrder = (fields: object = {}) =>
  ask('POST', 'checkout.sandbox/pedido/gravar', { checkoutId, cep: buyer.zipCode, ...fields })

test('a company can buy, an inactive one can’t', async () => {
  await fillCart(company, 1001)
  expect(await pay(pix)).toMatchObject({ response: true })
  expect(await placeOrder()).toMatchObject({ response: true })
  // Postal code and product stay the same, so only the customer's code can make the difference.
  await fillCart({ ...company, code: 2003 }, 1001)
  expect(await pay(pix)).toMatchObject({ response: false })
})

test('an unknown way to pay or to deliver is refused instead of replaced by another', async () => {
  await fillCart(ana, 1001)
  expect(await pay({ type: 'WA' })).toMatchObject({ response: false })
  // Unlike the refusal above, this answer has no `results`.
  expect(await resume({ armario: 7 })).toBeUndefined()
})

test('an order that says something else than its cart is refused, and the answer names the field', async () => {
  await fillCart(ana, 1001)
  await pay(pix)
  // Each value is sent alone and contradicts a cart without pickup or points. A refused order
  // leaves the cart as it is, so the same cart serves for each attempt and is accepted in the end.
  const wrongFields = { cep: '13010111', retiraCD: true, idFilial: 101, pontosSite: '6897' }
  for (const [field, value] of Object.entries(wrongFields))
    expect(await placeOrder({ [field]: value })).toMatchObject({ response: false, message: `Campo incorreto: ${field}` })
  expect(await placeOrder({ parceiro: 'OFICINAJA' })).toMatchObject({ message: 'Campo incorreto: dataClique' })
  // The check looks only for a time such as 15:00 in the text, not at how long ago the click was.
  expect(await placeOrder({ parceiro: 'OFICINAJA', dataClique: '2027-03-04 15:00:00' })).toMatchObject({ response: true })
})

test('a delivery names as many working days as it may take', async () => {
  // Only `Date` is faked, so real timers go on working. The four working days after Thursday 4
  // March are Friday, Monday, Tuesday and Wednesday 10 March.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-04T15:00-03:00') }) // a Thursday
  onTestFinished(() => void vi.useRealTimers())
  const { opcoesDeEntrega } = await fillCart(ana, 1001, 22500)
  expect(opcoesDeEntrega[0].entregas).toMatchObject([{ diasUteis: 4, dataMaximaEntrega: '2027-03-10' }, { diasUteis: 4 }])
})

test('points pay for up to 30 % of the store’s own products, and the order takes them from the balance', async () => {
  await fillCart(ana, 1001, 1014)
  await ask('PUT', 'checkout.sandbox/pedido/pontos/utilizar/v2', { checkoutId, utilizarPonto: true })
  const { resumoCheckOut } = await resume()
  // The balance is 12,800 earned + 200 for a review − 500 spent = 12,500. A point is worth a cent,
  // and 68.97 is 30 % of 229.90, the price of product 1001, so product 1014 doesn't raise the
  // limit.
  expect(resumoCheckOut).toMatchObject({
    quantidadeTotalPontosCliente: 12_500,
    quantidadeTotalPontosSaldoPedido: 6897,
    quantidadeTotalValorPontosSaldoPedido: '68,97',
  })
  await pay(pix)
  const { value } = await placeOrder({ pontosSite: '6897' })
  const statement = await ask('GET', 'points.sandbox/pontos/extrato/1001?trazerTodos=false')
  // 12,500 − 6897 = 5603. The points that the new order earns are pending and don't count yet.
  expect(statement.value.resumo).toEqual({ totalLiberado: 5603, valorTotalLiberado: '56,03' })
  // `addOrderPoints` books the spent points last, and new movements go to the front, so the debit
  // comes first.
  expect(statement.value.extrato[0]).toMatchObject({ tipoOperacao: 'Débito', pontos: 6897, codPedido: value.codPedido })
})

describe('two cards', () => {
  const card = (strN: string) => ({
    strN,
    strDg: '739',
    strDc: '52998224725',
    strNm: 'ANA',
    strTl: '11987654321',
    strVL: '05/2040',
  })
  const [visa, master] = ['4929771233004585', '5234118820406673']
  // The discount takes effect only with `isPaidAtOnce`; otherwise the service calculates with 0.
  const fetchPlans = (valorTotal: number, isPaidAtOnce = false, valorDesconto = 0) =>
    ask('POST', 'checkout.sandbox/parcelamento-dois-cartoes', {
      valorTotal,
      valorDesconto,
      concedeDescontoPagamentosAVista: isPaidAtOnce,
    })
  // `total` includes the interest, and `valorJurosParcela` is the interest in one instalment, so
  // the service can work out the card's share: a total of 550 in 10 instalments with 5 interest
  // each pays 500 of the order.
  const cardWithPlan = (strN: string, plan: Record<string, number>) => ({
    ...card(strN),
    paymentId: strN === visa ? 1 : 2,
    installmentQuantity: plan.quantidadeParcelas,
    installmentValue: plan.valorParcela,
    total: plan.valorTotal,
    valorJurosParcela: plan.valorJurosParcela,
  })
  const payWithTwoCards = (...pagamentoDoisCartoes: object[]) => pay({ doisCartoes: true, pagamentoDoisCartoes })

  let total: number
  beforeEach(async () => {
    // The price without the cash discount, which two cards have to cover unless both pay in a
    // single instalment.
    total = (await fillCart(ana, 22500)).resumoCheckOut.valorTotalPrazo
  })

  test('cost the interest that the plans have shown, and no more', async () => {
    // The last plans carry interest. The service takes it off before it compares the shares with
    // the order, so 500 and the rest still add up.
    const [first, second] = [(await fetchPlans(500)).at(-1), (await fetchPlans(total - 500)).at(-1)]
    expect(first.valorJurosParcela).toBeGreaterThan(0)
    expect(await payWithTwoCards(cardWithPlan(visa, first), cardWithPlan(master, second))).toMatchObject({ response: true })
    await placeOrder()
    // The newest order comes first, so a page of one result holds the order just placed.
    const [{ total: paid }] = await ask('POST', 'checkout.sandbox/pedido/listar?page=1&rpp=1', { codigoCliente: '1001' })
    expect(paid).toBeCloseTo(first.valorTotal + second.valorTotal, 2)
  })

  test('must have different numbers, also if one of them is encrypted', async () => {
    const [[first], [second]] = [await fetchPlans(500), await fetchPlans(total - 500)]
    const encrypted = Object.fromEntries(Object.entries(card(visa)).map(([key, text]) => [key, encrypt(text)]))
    // The security code is put back as plain text because `parseCard` doesn't decrypt it. The flag
    // belongs to this card alone, and the numbers are compared after decryption.
    const saved = { ...cardWithPlan(visa, second), ...encrypted, strDg: '739', descriptografarDadosDoCartao: true }
    expect(await payWithTwoCards(cardWithPlan(visa, first), saved)).toMatchObject({
      response: false,
      message: 'O pagamento com dois cartões não pode usar o mesmo cartão!',
    })
  })

  test.each([
    ['paymentId', 2],
    ['strDc', '11987654321'],
    ['installmentValue', 500],
  ])('are refused if the %s of one is wrong', async (field, value) => {
    // The first card takes the second plan: with a single instalment of 500, the row that sets
    // `installmentValue` to 500 would change nothing.
    const [[, first], [second]] = [await fetchPlans(500), await fetchPlans(total - 500)]
    const wrongCard = { ...cardWithPlan(visa, first), [field]: value }
    const message = `Campo incorreto: ${field}`
    expect(await payWithTwoCards(wrongCard, cardWithPlan(master, second))).toMatchObject({ response: false, message })
  })

  test('must cover the whole order', async () => {
    // The shares add up to `total` − 100, while the service tolerates a difference of 0.2.
    const [[first], [second]] = [await fetchPlans(500), await fetchPlans(total - 600)]
    expect(await payWithTwoCards(cardWithPlan(visa, first), cardWithPlan(master, second))).toMatchObject({ response: false })
  })

  test('get the cash price if both pay in a single instalment', async () => {
    const { parcelas, resumoCheckOut } = await fillCart(ana, 1026)
    const [{ valorDescontoParcela: discount, valorTotal }] = parcelas
    expect([discount, valorTotal]).toEqual([60, resumoCheckOut.valorTotalVista])
    // The whole discount comes off the second card: the first pays 300, the second the rest minus
    // 60, and together that is the cash price.
    const [[first], [second]] = [
      await fetchPlans(300, false, discount),
      await fetchPlans(resumoCheckOut.valorTotalPrazo - 300, true, discount),
    ]
    expect(first.valorTotal + second.valorTotal).toBeCloseTo(valorTotal)
    expect(await payWithTwoCards(cardWithPlan(visa, first), cardWithPlan(master, second))).toMatchObject({ response: true })
  })
})

describe('when the customer pays', () => {
  const chooseExpress = async () => (await resume({ salvaOpcaoZuno: true })).resumoCheckOut

  test('the chosen store may be sold out, and then no longer offers the pickup', async () => {
    const { resumoCheckOut } = await fillCart(ana, 1001)
    expect(resumoCheckOut).toMatchObject({ valorTotalVistaOpcional: 229.9, valorFreteOpcional: 0 })
    // Store 2 is the `sellingOutStore` of payments.ts: the attempt to pay records it in the cart's
    // `lostStoreId`, so the same choice fails afterwards.
    const pickup = { retiraCD: true, idEstabelecimento: 2 }
    expect((await resume(pickup)).resumoCheckOut).toMatchObject({ retiraCD: true, valorTotalVista: 229.9 })
    expect(await pay({ ...pix, ...pickup })).toMatchObject({ response: false })
    expect((await resume(pickup)).resumoCheckOut).toMatchObject({ retiraCD: false })
  })

  test('the order is picked up on the day that the store has named, not on that of the delivery', async () => {
    const { resumoCheckOut } = await fillCart(ana, 1001)
    const [{ id, idBranch, time, estimatedPickupDate }] = resumoCheckOut.filiaisRetiraCD
    const pickup = { retiraCD: true, idEstabelecimento: id }
    expect(await resume(pickup)).toMatchObject({ entregasDaOpcaoEscolhida: [] })
    await pay({ ...pix, ...pickup })
    // The order names the store by its `idBranch`, whereas the choice of delivery uses its `id`.
    const { value } = await placeOrder({ retiraCD: true, idFilial: idBranch })
    const order = await ask('POST', 'checkout.sandbox/pedido/detalhes', {
      codigoCliente: ana.code,
      numeroPedido: value.codPedido,
    })
    expect(order.entregas).toMatchObject([{ qtdDiasUteis: time, prazoMaximoEntrega: estimatedPickupDate.slice(0, 10) }])
  })

  test('a billet changes the express delivery to the standard one', async () => {
    await fillCart(ana, 1015)
    expect(await chooseExpress()).toMatchObject({ entregaZuno: true, freteCliente: 19.9 })
    // For a billet the service compares the freight of the cart's own express delivery, so the
    // price matches, and only then saves the standard one.
    expect(await pay({ ...billet, salvaOpcaoZuno: true })).toMatchObject({ response: true })
    expect(await chooseExpress()).toMatchObject({ entregaZuno: false })
  })

  test('the payment is refused if the freight differs from the one shown', async () => {
    await fillCart(ana, 1001, 22500)
    const refusal = { response: false, message: 'Inconsistência no valor do frete' }
    // The cart was priced without the alternative option, so paying with it leads to another
    // freight.
    expect(await pay({ ...pix, opcaoAlternativa: true })).toMatchObject(refusal)
    // A postal code ending in 998 is refused even if the freight is unchanged, provided that it
    // isn't 0.
    await fillCart({ ...ana, zipCode: '01310998' }, 1001)
    expect(await pay(pix)).toMatchObject(refusal)
  })
})

test('an order that is placed again has its warranty, as long as the shop sells that', async () => {
  const { warranties } = findProduct(1010)!
  // Registered before the warranties are removed, so the shared catalogue is restored even if an
  // expectation fails.
  onTestFinished(() => void Object.assign(findProduct(1010)!, { warranties }))
  const idWarranty = warranties[0]!.id
  await fillCart(ana, 1001)
  await ask('POST', 'checkout.sandbox/carrinho/produto', { checkoutId, idSku: 1010, quantity: 1, warrantyId: idWarranty })
  await resume()
  await pay(pix)
  const { codPedido } = (await placeOrder()).value
  const fetchWarranties = async () => {
    // The new cart replaces the old one in `checkoutId`, so that `resume` shows the repeated
    // order.
    checkoutId = (await ask('POST', 'checkout.sandbox/pedido/refazerpedido', { codPedido, codCliente: ana.code })).value
    const { entregas } = await resume()
    return entregas.flatMap(({ itens }: { itens: { idWarranty: number }[] }) => itens.map(item => item.idWarranty))
  }
  expect(await fetchWarranties()).toEqual([0, idWarranty])
  // Now `putLine` fails with the warranty, and the service adds the product again without one,
  // shown as 0.
  Object.assign(findProduct(1010)!, { warranties: [] })
  expect(await fetchWarranties()).toEqual([0, 0])
})

test('a voucher pays for a single order of its owner, but can be used again if the order is refused', async () => {
  const apply = () => ask('POST', 'checkout.sandbox/vale', { checkoutId, voucherCupom: 'VALETUDO' })
  await fillCart(company, 1001)
  expect(await apply()).toMatchObject({ message: 'Este vale é de outro cliente.' })
  await fillCart(ana, 1001)
  expect(await apply()).toMatchObject({ message: 'Voucher adicionado com sucesso.' })
  // No payment is sent: the order is accepted because the voucher covers the full price, and it
  // counts as paid at once.
  expect(await placeOrder()).toMatchObject({ response: true })
  await fillCart(ana, 1001)
  expect(await apply()).toMatchObject({ message: 'Este vale já foi utilizado.' })
  // `setPaymentState` ignores a paid order, so the newest one is set back by hand before the bank
  // can refuse it.
  orders[0]!.state = 'analysis'
  setPaymentState(orders[0]!, 'refused')
  expect(await apply()).toMatchObject({ message: 'Voucher adicionado com sucesso.' })
})
