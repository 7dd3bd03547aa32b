/*
 * Tests orders mainly through the HTTP routes, on a fake clock that lets days of delivery pass at
 * once. The tests share the `orders` list and the customers of the running program. Changes to a
 * customer are undone when a test finishes, but nothing here removes added orders, so later tests
 * meet them too.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { findCustomer } from '../client/customers'
import { fetchResults, sendRequest } from '../sendRequest'
import { createCart, putLine } from './carts'
import { addOrder, createOrder, orders } from './orders'

// Other timers and promises stay real, so requests can complete while the clock stands still.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] }))
afterEach(() => void vi.useRealTimers())

const fetchOrder = (id: number, customer = 1001) =>
  fetchResults('POST', 'checkout.sandbox/pedido/detalhes', {
    codigoCliente: customer,
    numeroPedido: String(id),
    coresNovasTracking: true,
  })

interface Point {
  descricaoTracking: string
  ponto: string | null
}
/**
 * Points that the order hasn't reached have no `ponto`. Only the first delivery is read.
 */
const getReachedPoints = (order: { entregas: { tracking: Point[] }[] }) =>
  order.entregas[0]!.tracking.filter(({ ponto }) => ponto).map(({ descricaoTracking }) => descricaoTracking)

test('a PIX order waits until it is paid, and is then invoiced and delivered', async () => {
  const { id } = orders.find(({ customer, state, payment }) => customer === 1001 && state === 'waiting' && payment.type === 'PX')!
  expect(getReachedPoints(await fetchOrder(id))).toEqual(['Aguardando pagamento'])
  await sendRequest('POST', 'pix.sandbox/registro', { codPedido: id, codCliente: 1001 })
  // The payment must be approved within this time. The async variant also lets promises started by
  // timers proceed.
  await vi.advanceTimersByTimeAsync(31_000)
  const paid = await fetchOrder(id)
  // "Aguardando pagamento" is gone: the points of a paid order replace it instead of following it.
  expect(getReachedPoints(paid)).toEqual(['Pedido realizado', 'Pagamento aprovado'])
  const invoice = `checkout.sandbox/pedido/${id}/entrega/${paid.entregas[0].idEntrega}/cliente/1001/notafiscal`
  // Payment alone doesn't make an invoice available.
  expect((await sendRequest('GET', invoice)).status).toBe(404)
  await vi.advanceTimersByTimeAsync(6 * 24 * 60 * 60 * 1000)
  expect(getReachedPoints(await fetchOrder(id)).at(-1)).toBe('Entregue')
  expect((await sendRequest('GET', invoice)).status).toBe(200)
})

test('customers see only their own orders and, if they ask for them, those of their companies', async () => {
  const { id } = orders.find(({ customer }) => customer === 2001)!
  expect(await fetchOrder(id)).toMatchObject({ response: false })
  expect(await fetchOrder(id, 2001)).toMatchObject({ codPedido: id, enderecoEntrega: { cidade: 'Campinas' } })
  const fetchOrders = (all: boolean) =>
    fetchResults('POST', `checkout.sandbox/pedido/listar?page=1&rpp=10&trazerTodos=${all}`, {
      codigoCliente: '1002',
      periodo: '3-meses',
    })
  const getBuyers = async (all: boolean) =>
    new Set((await fetchOrders(all)).map((order: { codCliente: number }) => order.codCliente))
  // Sets ignore how many orders each customer has, and in which sequence they are listed.
  expect([await getBuyers(false), await getBuyers(true)]).toEqual([new Set([1002]), new Set([1002, 2001, 2002])])
})

test('an order keeps its address, also if another one has the same postal code or if the customer edits it', async () => {
  const customer = findCustomer(1001)!
  const [main] = customer.addresses.filter(({ bitPrincipal }) => bitPrincipal)
  const other = { ...main!, id: 99, numero: '77', bitPrincipal: false }
  // Placed first, so that a search by postal code alone would find number 77 instead of the main
  // address.
  customer.addresses.unshift(other)
  onTestFinished(() => void customer.addresses.shift())
  const { id } = addOrder({ ...orders[0]!, customer: 1001, zipCode: main!.cep })
  const fetchNumber = async () => (await fetchOrder(id)).enderecoEntrega.numero
  const { numero } = main!
  expect(await fetchNumber()).toBe(numero)
  // Registered before the edit, so the number is restored even if the last expectation fails.
  onTestFinished(() => void Object.assign(main!, { numero }))
  main!.numero = '5'
  expect(await fetchNumber()).toBe(numero)
})

test('the product prices of each order make its subtotal, however it was paid', async () => {
  const cart = createCart(1001)
  putLine(cart, 1001, 2, null, null)
  // The same cart is ordered with both payment types, because paying in cash must change the
  // discount and not the item prices.
  for (const type of ['PX', 'CC'] as const) createOrder({ ...cart, payment: { type, total: 0, cards: [] } })
  for (const { id, customer } of orders) {
    const { entregas, pagamentos } = await fetchOrder(id, customer)
    const items: { preco: number; quantidade: number }[] = entregas.flatMap(({ itens }: { itens: object[] }) => itens)
    const sum = items.reduce((total, { preco, quantidade }) => total + preco * quantidade, 0)
    // Compares with a tolerance, because the sum of floating-point prices can be off by a tiny
    // fraction.
    expect(sum, `order ${id}`).toBeCloseTo(pagamentos[0].subTotal)
  }
})
