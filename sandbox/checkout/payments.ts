import { Hono } from 'hono'
import { installmentsOf } from '../catalogue/prices'
import { deciphered } from '../client/cipher'
import { findCustomer } from '../client/customers'
import { accepted, refused } from '../client/outcomes'
import { brandOf, hasCheckDigit, hasExpired } from './cardChecks'
import { type Cart, findCart } from './carts'
import { installmentsJson, totalsOf } from './totals'

/** What a customer pays with. Of a card no more stays than its brand and last digits. */
export interface Payment {
  type: 'CC' | 'B' | 'PX' | 'CP'
  total: number
  cards: PaidCard[]
}

export interface PaidCard {
  brand: string
  lastFour: string
  installments: number
  installmentValue: number
  total: number
  /** What the bank will say once the order is placed. */
  fate: 'approved' | 'refused' | 'slow'
}

type CardBody = Record<'strN' | 'strDg' | 'strDc' | 'strNm' | 'strTl' | 'strVL', string> & {
  installmentQuantity: number
  total?: number
  descriptografarDadosDoCartao?: boolean
}

export const payments = new Hono()
  .post('/pagamento', async c => {
    const body = await c.req.json()
    const cart = findCart(body.checkoutId)
    if (!cart?.lines.length) return c.json(refused('Carrinho não encontrado'), 404)
    if (cart.customer !== body.codCliente) return c.json(refused('Este carrinho é de outro cliente.'))
    cart.payment = null
    const isEncrypted = c.req.query('encriptedData') === 'true'
    const payment = paymentOf(cart, body, isEncrypted)
    if (typeof payment === 'string') return c.json(refused(payment))
    cart.payment = payment
    return c.json(accepted(undefined, 'Pagamento gravado com sucesso'))
  })

  .delete('/pagamento/checkout/:id', c => {
    const cart = findCart(c.req.param('id'))
    if (!cart) return c.json(refused('Carrinho não encontrado'), 404)
    cart.payment = null
    return c.json(accepted())
  })

  .post('/parcelamento-dois-cartoes', async c => {
    const { valorTotal } = await c.req.json()
    return c.json({ results: installmentsJson(installmentsOf(Number(valorTotal))) })
  })

  // a card that the customer wants to keep; every value comes enciphered
  .post('/mkt', async c => {
    const record = Object.fromEntries(Object.entries(await c.req.json()).map(([key, value]) => [key, deciphered(value) ?? '']))
    const { codCliente, bandeiraCartao = '', ...rest } = record
    const numeroCartao = record.numeroCartao?.replace(/\s/g, '') ?? ''
    const customer = findCustomer(Number(codCliente))
    if (!customer) return c.json(refused('Cliente não encontrado'))
    if (!hasCheckDigit(numeroCartao)) return c.json(refused('Número do cartão inválido'))
    if (customer.cards.some(card => card.numeroCartao === numeroCartao)) return c.json(refused('Cartão já cadastrado'))
    const look = looks[bandeiraCartao] ?? { bandeiraClass: '', slugCartao: '' }
    const card = { mesCartao: '', anoCartao: '', nomeCartao: '', documentoCartao: '', telefoneCartao: '', ...rest }
    customer.cards.push({ id: ++lastCard, bandeiraCartao, ...look, ...card, numeroCartao })
    return c.json(accepted())
  })

let lastCard = 900

const looks: Record<string, { bandeiraClass: string; slugCartao: string }> = {
  VISA: { bandeiraClass: 'visa', slugCartao: 'Visa' },
  MASTERCARD: { bandeiraClass: 'masterC', slugCartao: 'Master Card' },
  AMEX: { bandeiraClass: 'american', slugCartao: 'American Express' },
  ELO: { bandeiraClass: 'elo', slugCartao: 'Elo' },
  HIPERCARD: { bandeiraClass: 'hiper', slugCartao: 'Hipercard' },
  DINERS: { bandeiraClass: 'diners', slugCartao: 'Diners Club' },
}

/** The payment, or why the service refuses it. */
function paymentOf(cart: Cart, body: CardBody & Record<string, unknown>, isEncrypted: boolean): Payment | string {
  const { total, totalDeadline } = totalsOf(cart, cart.delivery.value)
  const type = body.doisCartoes ? 'CC' : (body.type as Payment['type'])
  if (type === 'CP') return totalDeadline > 0 ? 'O vale não cobre o valor do pedido.' : { type, total: 0, cards: [] }
  if (type !== 'CC') return { type, total, cards: [] }

  const bodies = body.doisCartoes
    ? (body.pagamentoDoisCartoes as CardBody[])
    : [{ ...body, total: totalDeadline, descriptografarDadosDoCartao: isEncrypted }]
  const cards = bodies.map(paidCard)
  const refusal = cards.find(card => typeof card === 'string')
  if (refusal) return refusal as string
  const paid = (cards as PaidCard[]).reduce((sum, card) => sum + card.total, 0)
  if (paid < totalDeadline - 0.02) return 'O valor dos cartões não cobre o pedido.'
  return { type, total: paid, cards: cards as PaidCard[] }
}

function paidCard({ total = 0, installmentQuantity, descriptografarDadosDoCartao, strDg, ...body }: CardBody): PaidCard | string {
  const plain = (text: string) => (descriptografarDadosDoCartao ? (deciphered(text) ?? '') : text)
  const number = plain(body.strN).replace(/\s/g, '')
  const { code: brand = '', paymentId } = brandOf(number)
  const plan = installmentsOf(total).find(({ count }) => count === installmentQuantity)
  if (!hasCheckDigit(number)) return 'Número do cartão inválido'
  if (!paymentId) return 'Bandeira não autorizada'
  if (hasExpired(plain(body.strVL))) return 'Cartão vencido'
  if (!/^\d{3,4}$/.test(strDg)) return 'Código de segurança inválido'
  if (!plain(body.strNm) || !plain(body.strDc)) return 'Informe os dados do titular do cartão'
  if (!plan) return 'Parcelamento indisponível'
  if (strDg === '000') return 'Pagamento não autorizado pela operadora do cartão'
  return {
    brand,
    lastFour: number.slice(-4),
    installments: plan.count,
    installmentValue: plan.value,
    total: plan.total,
    fate: strDg === '111' ? 'refused' : strDg === '222' ? 'slow' : 'approved',
  }
}
