import { Hono } from 'hono'
import { findCustomer } from '../client/customers'
import { accepted, refused } from '../client/outcomes'
import { offerOf } from '../product/offers'
import { askBank } from './bank'
import { allowedOf, type CartLine, findCart, openCart, putLine } from './carts'
import { findOrder, type Order, orderOf, orders } from './orders'
import { itemJson } from './resume'
import { totalsOf } from './totals'

const MONTH = 31 * 24 * 60 * 60 * 1000

/** Minutes in which a partner earns on an order; one who isn't named has no agreement. */
const partners: Record<string, number> = { OFICINAJA: 10_080, RELAMPAGO: 0 }

/** From the cart to the order, and back. */
export const placement = new Hono()
  .post('/pedido/gravar', async c => {
    const { checkoutId, parceiro } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart?.lines.length) return c.json(refused('Carrinho não encontrado'), 404)
    const customer = cart.customer && findCustomer(cart.customer)
    if (!customer) return c.json(refused('Informe o cliente do pedido.'))
    if (customer.record.bitFraudador) return c.json(refused('Cliente está inativo'))
    const irregular = irregularities(cart.lines)
    if (irregular) return c.json(refused('Alguns produtos irregulares.', irregular))
    if (!cart.payment && totalsOf(cart, cart.delivery.value).totalDeadline > 0)
      return c.json(refused('Informe a forma de pagamento.'))

    const order = orderOf(cart, parceiro)
    askBank(order)
    const linkRetiraCD = order.delivery.storeId ? `https://www.torvale.sandbox/retira/${order.id}` : undefined
    return c.json(accepted({ codPedido: order.id, linkRetiraCD }, 'Pedido gravado com sucesso'))
  })

  .post('/pedido/listar', async c => {
    const { codigoCliente, periodo } = await c.req.json()
    const { page = '1', rpp = '10', trazerTodos } = c.req.query()
    const companies = trazerTodos === 'true' ? findCustomer(Number(codigoCliente))?.companies : undefined
    const codes = [Number(codigoCliente), ...(companies ?? []).map(company => company.codCliente)]
    const since = Date.now() - (Number.parseInt(periodo, 10) || 3) * MONTH
    const found = orders.filter(order => codes.includes(order.customer) && order.date.getTime() > since)
    const start = (Number(page) - 1) * Number(rpp)
    return c.json({ results: found.slice(start, start + Number(rpp)).map(listed) })
  })

  .post('/pedido/refazerpedido', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    if (!order) return c.json(refused('Pedido não encontrado'))
    const cart = openCart(order.customer)
    for (const { product, quantity } of order.lines) putLine(cart, product.code, quantity, null, null)
    return c.json(cart.lines.length ? accepted(cart.id) : refused('Produtos indisponíveis'))
  })

  .get('/parceiro/configuracoes/:code', c => {
    const minutosNoCookie = partners[c.req.param('code')]
    return c.json(minutosNoCookie === undefined ? refused('Parceiro não encontrado') : accepted({ minutosNoCookie }))
  })

  .get('/promocoes/numeros-da-sorte', c =>
    c.json({ results: { qtdNumerosDaSorte: Math.floor(Number(c.req.query('valorTotal')) / 100) } }),
  )

const listed = (order: Order) => ({
  codPedido: order.id,
  codCliente: order.customer,
  dataPedido: order.date.toLocaleDateString('pt-BR'),
  total: order.total,
  pagamento: order.payment.type,
  statusPedido: order.status,
  ponto: '',
})

/** What has changed in the shop since the products came into the cart. */
function irregularities(lines: CartLine[]) {
  const row = (line: CartLine) => ({ item: itemJson(line), estoquePermitidoVenda: allowedOf(line) })
  const hasEnded = (line: CartLine) => !!line.priceCode && !offerOf(line.product, 1, line.priceCode).isExclusive
  const lacks = (line: CartLine) => line.quantity > allowedOf(line)
  const isDearer = (line: CartLine) =>
    offerOf(line.product, line.quantity, line.priceCode ?? undefined).cashPrice !== line.cashPrice

  const exclusive = lines.filter(line => line.priceCode)
  const ordinary = lines.filter(line => !line.priceCode)
  const estoqueValidacoes = ordinary.filter(lacks).map(row)
  const precoValidacoes = ordinary.filter(line => !lacks(line) && isDearer(line)).map(row)
  const periodoValidacoes = exclusive.filter(hasEnded).map(row)
  const exclusiveStock = exclusive.filter(line => !hasEnded(line) && lacks(line)).map(row)
  const hasExclusive = periodoValidacoes.length + exclusiveStock.length > 0
  if (!hasExclusive && !estoqueValidacoes.length && !precoValidacoes.length) return
  return {
    estoqueValidacoes,
    precoValidacoes,
    precoPorLinkValidacoes: hasExclusive ? { estoqueValidacoes: exclusiveStock, periodoValidacoes } : undefined,
  }
}
