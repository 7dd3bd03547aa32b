import { Hono } from 'hono'
import { findBuyer } from '../client/buyers'
import { accepted, refused } from '../client/outcomes'
import { scheduleCharge } from '../pix/charges'
import { getOffer } from '../product/offers'
import { scheduleBankReplies } from './bank'
import { type CartLine, createCart, findCart, getPurchaseLimit, putLine } from './carts'
import { pickupLink } from './orderJson'
import { createOrder, findOrder } from './orders'
import { itemJson } from './resume'
import { calculateTotals } from './totals'

/** Minutes in which a partner earns on an order; one who isn't named has no agreement. */
const partners: Record<string, number> = { OFICINAJA: 10_080, RELAMPAGO: 0 }

/** From the cart to the order, and back. */
export const placement = new Hono()
  .post('/pedido/gravar', async c => {
    const { checkoutId, parceiro } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart?.lines.length) return c.json(refused('Carrinho não encontrado'), 404)
    const buyer = findBuyer(cart.customer)
    if (!buyer) return c.json(refused('Informe o cliente do pedido.'))
    if (buyer.account.record.bitFraudador) return c.json(refused('Cliente está inativo'))
    const irregular = findIrregularities(cart.lines)
    if (irregular) return c.json(refused('Alguns produtos irregulares.', irregular))
    if (!cart.payment && calculateTotals(cart, cart.delivery.value).totalDeadline > 0)
      return c.json(refused('Informe a forma de pagamento.'))

    const order = createOrder(cart, parceiro)
    scheduleBankReplies(order)
    scheduleCharge(order)
    const value = { codPedido: order.id, linkRetiraCD: pickupLink(order) }
    return c.json(accepted(value, 'Pedido gravado com sucesso'))
  })

  .post('/pedido/refazerpedido', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    if (!order) return c.json(refused('Pedido não encontrado'))
    const cart = createCart(order.customer)
    for (const { product, quantity } of order.lines) putLine(cart, product.code, quantity, null, null)
    return c.json(cart.lines.length ? accepted(cart.id) : refused('Produtos indisponíveis'))
  })

  .get('/parceiro/configuracoes/:code', c => {
    const minutosNoCookie = partners[c.req.param('code')]
    return c.json(minutosNoCookie === undefined ? refused('Parceiro não encontrado') : accepted({ minutosNoCookie }))
  })

/** What has changed in the shop since the products came into the cart. */
function findIrregularities(lines: CartLine[]) {
  const row = (line: CartLine) => ({ item: itemJson(line), estoquePermitidoVenda: getPurchaseLimit(line) })
  const hasEnded = (line: CartLine) => !!line.priceCode && !getOffer(line.product, 1, line.priceCode).isExclusive
  const lacks = (line: CartLine) => line.quantity > getPurchaseLimit(line)
  const isDearer = (line: CartLine) =>
    getOffer(line.product, line.quantity, line.priceCode ?? undefined).cashPrice !== line.cashPrice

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
