import { Hono } from 'hono'
import { findBuyer } from '../client/buyers'
import { accepted, refused, wrongField } from '../client/outcomes'
import { stores } from '../freight/freight'
import { scheduleCharge } from '../pix/charges'
import { getOffer } from '../product/offers'
import { scheduleBankReplies } from './bank'
import { type Cart, type CartLine, createCart, findCart, getPurchaseLimit, putLine } from './carts'
import { getPickupLink } from './orderJson'
import { createOrder, findOrder } from './orders'
import { toItemJson } from './resume'
import { calculateTotals, type Totals } from './totals'

/** The partners that have an agreement, and how many minutes after a click on their link they still earn on an order. */
const partnerMinutes: Record<string, number> = { OFICINAJA: 10_080, RELAMPAGO: 0 }

interface OrderBody {
  checkoutId: number
  cep: string
  retiraCD: boolean
  /** The `idBranch` of the store where the customer picks the order up. */
  idFilial?: number | null
  pontosSite?: string
  parceiro?: string
  /** When the customer opened the partner's link. */
  dataClique?: string
}

/** Turns carts into orders, and puts the products of an order into a new cart. */
export const placement = new Hono()
  .post('/pedido/gravar', async c => {
    const body: OrderBody = await c.req.json()
    const cart = findCart(body.checkoutId)
    if (!cart?.lines.length) return c.json(refused('Carrinho não encontrado'), 404)
    const buyer = findBuyer(cart.customer)
    if (!buyer) return c.json(refused('Informe o cliente do pedido.'))
    if (buyer.account.record.bitFraudador) return c.json(refused('Cliente está inativo'))
    const changedProducts = findChangedProducts(cart.lines)
    if (changedProducts) return c.json(refused('Alguns produtos irregulares.', changedProducts))
    const totals = calculateTotals(cart, cart.delivery.value)
    const isUnpaid = !cart.payment && totals.totalDeadline > 0
    if (isUnpaid) return c.json(refused('Informe a forma de pagamento.'))
    const field = findWrongField(cart, totals, body)
    if (field) return c.json(refused(wrongField(field)))

    const order = createOrder(cart, body.parceiro)
    scheduleBankReplies(order)
    scheduleCharge(order)
    const value = { codPedido: order.id, linkRetiraCD: getPickupLink(order) }
    return c.json(accepted(value, 'Pedido gravado com sucesso'))
  })

  .post('/pedido/refazerpedido', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    if (!order) return c.json(refused('Pedido não encontrado'))
    const cart = createCart(order.customer)
    for (const { product, quantity, warrantyId } of order.lines) {
      const isAdded = putLine(cart, product.code, quantity, warrantyId, null)
      // the shop may no longer sell this warranty
      if (!isAdded) putLine(cart, product.code, quantity, null, null)
    }
    return c.json(cart.lines.length ? accepted(cart.id) : refused('Produtos indisponíveis'))
  })

  .get('/parceiro/configuracoes/:code', c => {
    const minutosNoCookie = partnerMinutes[c.req.param('code')]
    return c.json(minutosNoCookie === undefined ? refused('Parceiro não encontrado') : accepted({ minutosNoCookie }))
  })

/** Returns the name of a field that says something else than the cart. A missing field means "no" or "none". */
function findWrongField({ delivery, usesPoints }: Cart, { usablePoints }: Totals, body: OrderBody) {
  const store = stores.find(({ id }) => id === delivery.storeId)
  if (body.cep !== delivery.zipCode) return 'cep'
  if (!!body.retiraCD !== !!store) return 'retiraCD'
  if ((body.idFilial ?? undefined) !== store?.idBranch) return 'idFilial'
  if (Number(body.pontosSite ?? 0) !== (usesPoints ? usablePoints : 0)) return 'pontosSite'
  const hasTimeOfClick = /\d\d:\d\d/.test(body.dataClique ?? '')
  if (body.parceiro && !hasTimeOfClick) return 'dataClique'
}

/**
 * Returns the products that can't be ordered as they are in the cart: too few in stock, another price, or an exclusive
 * price that has ended. Undefined if there are none.
 */
function findChangedProducts(lines: CartLine[]) {
  const toJson = (line: CartLine) => ({ item: toItemJson(line), estoquePermitidoVenda: getPurchaseLimit(line) })
  const hasPriceEnded = (line: CartLine) => !!line.priceCode && !getOffer(line.product, 1, line.priceCode).isExclusive
  const isOutOfStock = (line: CartLine) => line.quantity > getPurchaseLimit(line)
  const hasPriceChanged = (line: CartLine) =>
    getOffer(line.product, line.quantity, line.priceCode ?? undefined).cashPrice !== line.cashPrice

  const exclusive = lines.filter(line => line.priceCode)
  const ordinary = lines.filter(line => !line.priceCode)
  const estoqueValidacoes = ordinary.filter(isOutOfStock).map(toJson)
  const precoValidacoes = ordinary.filter(line => !isOutOfStock(line) && hasPriceChanged(line)).map(toJson)
  const periodoValidacoes = exclusive.filter(hasPriceEnded).map(toJson)
  const exclusiveStock = exclusive.filter(line => !hasPriceEnded(line) && isOutOfStock(line)).map(toJson)
  const hasExclusive = periodoValidacoes.length + exclusiveStock.length > 0
  if (!hasExclusive && !estoqueValidacoes.length && !precoValidacoes.length) return
  return {
    estoqueValidacoes,
    precoValidacoes,
    precoPorLinkValidacoes: hasExclusive ? { estoqueValidacoes: exclusiveStock, periodoValidacoes } : undefined,
  }
}
