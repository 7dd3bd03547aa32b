import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fetchResults, sendRequest } from '../sendRequest'
import { orders } from './orders'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] }))
afterEach(() => void vi.useRealTimers())

const detail = (id: number, customer = 1001) =>
  fetchResults('POST', 'checkout.sandbox/pedido/detalhes', {
    codigoCliente: customer,
    numeroPedido: String(id),
    coresNovasTracking: true,
  })

interface Point {
  descricaoTracking: string
  ponto: string | null
}
const reached = (order: { entregas: { tracking: Point[] }[] }) =>
  order.entregas[0]!.tracking.filter(({ ponto }) => ponto).map(({ descricaoTracking }) => descricaoTracking)

test('a PIX order waits for its money, then moves on to the customer', async () => {
  const { id } = orders.find(({ customer, state, payment }) => customer === 1001 && state === 'waiting' && payment.type === 'PX')!
  expect(reached(await detail(id))).toEqual(['Aguardando pagamento'])
  await sendRequest('POST', 'pix.sandbox/registro', { codPedido: id, codCliente: 1001 })
  await vi.advanceTimersByTimeAsync(31_000)
  const paid = await detail(id)
  expect(reached(paid)).toEqual(['Pedido realizado', 'Pagamento aprovado'])
  const invoice = `checkout.sandbox/pedido/${id}/entrega/${paid.entregas[0].idEntrega}/cliente/1001/notafiscal`
  expect((await sendRequest('GET', invoice)).status).toBe(404)
  await vi.advanceTimersByTimeAsync(6 * 24 * 60 * 60 * 1000)
  expect(reached(await detail(id)).at(-1)).toBe('Entregue')
  expect((await sendRequest('GET', invoice)).status).toBe(200)
})

test('an order is shown to whom it belongs', async () => {
  const { id } = orders.find(({ customer }) => customer === 2001)!
  expect(await detail(id)).toMatchObject({ response: false })
  expect(await detail(id, 2001)).toMatchObject({ codPedido: id, enderecoEntrega: { cidade: 'Campinas' } })
  const list = (all: boolean) =>
    fetchResults('POST', `checkout.sandbox/pedido/listar?page=1&rpp=10&trazerTodos=${all}`, {
      codigoCliente: '1002',
      periodo: '3-meses',
    })
  const codes = async (all: boolean) => new Set((await list(all)).map((order: { codCliente: number }) => order.codCliente))
  expect([await codes(false), await codes(true)]).toEqual([new Set([1002]), new Set([1002, 2001, 2002])])
})
