import { Hono } from 'hono'
import type { Installment } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'
import { decrypt } from '../client/cipher'
import { accepted, refused, wrongField } from '../client/outcomes'
import { isCpf } from '../client/taxIds'
import { type BankReplies, getBankReplies } from './bankReplies'
import { findCardBrand, hasCheckDigit, hasExpired } from './cardChecks'
import { type Cart, findCart } from './carts'
import { type DeliveryChoice, findDeliveryOptions, getChosenDelivery, saveChosenDelivery } from './deliveries'
import { calculateTotals, getInstallmentPlans, type Totals, toInstallmentsJson } from './totals'

/** How an order is paid. It keeps only the brand and the last digits of a card. */
export interface Payment {
  /** By card, billet, PIX, or completely by a voucher. */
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
  /** What the bank will say about the card after the order. */
  bankReplies: BankReplies
}

interface PaymentBody extends DeliveryChoice, CardBody {
  codCliente: number
  checkoutId: number
  cep: string
  type?: Payment['type']
  doisCartoes?: boolean
  pagamentoDoisCartoes?: SharedCardBody[]
}

/**
 * `strN` is the card's number, `strDg` its security code, `strVL` its expiry date. `strDc`, `strNm` and `strTl` are its holder's
 * CPF, name and phone. All but the code may be encrypted.
 */
interface CardBody extends Record<'strN' | 'strDg' | 'strVL' | 'strDc' | 'strNm' | 'strTl', string> {
  /** Stands for the brand. */
  paymentId: number | string
  installmentQuantity: number
  installmentValue: number
}

/** One of two cards that share a payment. */
interface SharedCardBody extends CardBody {
  /** With interest. */
  total: number
  /** The interest in each instalment. */
  valorJurosParcela: number
  descriptografarDadosDoCartao: boolean
}

const minPerCard = 50
/** The ids of the ways to pay without a card. */
const paymentIds = { B: 12, PX: 33, CP: 13 }
/** The id for a card whose brand the app couldn't find out. */
const unknownBrandId = 4
/** This store sells out as soon as somebody pays for an order that they want to pick up there. */
const sellingOutStore = 2

export const payments = new Hono()
  .post('/pagamento', async c => {
    const body: PaymentBody = await c.req.json()
    const cart = findCart(body.checkoutId)
    if (!cart?.lines.length) return c.json(refused('Carrinho não encontrado'), 404)
    if (cart.customer !== body.codCliente) return c.json(refused('Este carrinho é de outro cliente.'))
    cart.payment = null
    const deliveryRefusal = await validateDelivery(cart, body)
    const payment = deliveryRefusal ?? parsePayment(cart, body, c.req.query('encriptedData') === 'true')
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

  // the discount is only for customers who pay a single instalment with each card, and only the app knows whether they do
  .post('/parcelamento-dois-cartoes', async c => {
    const { valorTotal, valorDesconto, concedeDescontoPagamentosAVista } = await c.req.json()
    const plans = buildInstallments(Number(valorTotal), concedeDescontoPagamentosAVista ? Number(valorDesconto) : 0)
    return c.json({ results: toInstallmentsJson(plans) })
  })

/**
 * Checks whether the order can still be delivered at the price that the customer has seen, and returns the refusal if not.
 * Billets are paid too late for the express delivery, so with one the cart changes to the standard delivery.
 */
async function validateDelivery(cart: Cart, body: PaymentBody) {
  const { storeId, value, isExpress } = cart.delivery
  if (storeId === sellingOutStore) {
    cart.lostStoreId = storeId
    return 'A loja escolhida não tem mais todos os produtos.'
  }
  const offer = await findDeliveryOptions(cart, body.cep)
  const isBillet = body.type === 'B'
  const salvaOpcaoZuno = isBillet ? isExpress : (body.salvaOpcaoZuno ?? isExpress)
  const delivery = getChosenDelivery(offer, { ...body, salvaOpcaoZuno })
  // postal codes that end in 998 show how the app handles a freight that has changed
  const hasFreightChanged = delivery.value !== value || (String(body.cep).endsWith('998') && delivery.value > 0)
  if (!offer || hasFreightChanged) return 'Inconsistência no valor do frete'
  if (isBillet && isExpress) saveChosenDelivery(cart, body.cep, getChosenDelivery(offer, { ...body, salvaOpcaoZuno: false }))
}

/** Returns the payment, or the message with which the service refuses it. */
function parsePayment(cart: Cart, body: PaymentBody, isEncrypted: boolean): Payment | string {
  const totals = calculateTotals(cart, cart.delivery.value)
  if (body.doisCartoes) return parseSharedPayment(totals, body.pagamentoDoisCartoes!)
  const type = body.type!
  if (type === 'CC') {
    const card = parseCard(body, isEncrypted, findPlan(getInstallmentPlans(totals), body))
    return typeof card === 'string' ? card : { type, total: card.total, cards: [card] }
  }
  if (!(type in paymentIds)) return `Forma de pagamento desconhecida: ${type}`
  if (Number(body.paymentId) !== paymentIds[type]) return wrongField('paymentId')
  if (type === 'CP') return totals.totalDeadline > 0 ? 'O vale não cobre o valor do pedido.' : { type, total: 0, cards: [] }
  return { type, total: totals.total, cards: [] }
}

/** Returns the payment by two cards, or the message with which the service refuses it. */
function parseSharedPayment({ totalDeadline, cardDiscount }: Totals, bodies: SharedCardBody[]): Payment | string {
  const numbers = bodies.map(body => decryptIfNeeded(body.strN, body.descriptografarDadosDoCartao).replace(/\s/g, ''))
  if (new Set(numbers).size < 2) return 'O pagamento com dois cartões não pode usar o mesmo cartão!'
  const cards = bodies.map(body => parseCard(body, body.descriptografarDadosDoCartao, findSharedPlan(body)))
  const refusal = cards.find(card => typeof card === 'string')
  if (refusal) return refusal as string

  const isPaidAtOnce = bodies.every(({ installmentQuantity }) => installmentQuantity === 1)
  const due = isPaidAtOnce ? totalDeadline - cardDiscount : totalDeadline
  const shares = bodies.map(getCardShare)
  // rounded instalments can add up to a few cents more or less
  if (shares.some(share => share < minPerCard - 0.1)) return 'O valor mínimo por cartão é de R$ 50,00.'
  if (Math.abs(shares[0]! + shares[1]! - due) > 0.2) return 'O valor dos cartões não é o do pedido.'
  return { type: 'CC', total: toCents(bodies[0]!.total + bodies[1]!.total), cards: cards as PaidCard[] }
}

const findPlan = (plans: Installment[], { installmentQuantity }: CardBody) =>
  plans.find(({ count }) => count === installmentQuantity)

/** Returns the part of the order that a card pays, without interest. */
const getCardShare = ({ total, valorJurosParcela, installmentQuantity }: SharedCardBody) =>
  toCents(total - (valorJurosParcela || 0) * installmentQuantity)

/** Returns the plan that the customer chose, with the total that they saw. Undefined if the service offers no such plan. */
function findSharedPlan(body: SharedCardBody) {
  const plan = findPlan(buildInstallments(getCardShare(body)), body)
  if (!plan || Math.abs(plan.total - body.total) >= 0.2) return
  return { ...plan, value: toCents(body.total / plan.count), total: body.total }
}

const decryptIfNeeded = (text: string, isEncrypted: boolean) => (isEncrypted ? (decrypt(text) ?? '') : text)

/** Returns the card, or the message with which the service refuses it. */
function parseCard({ strDg, ...body }: CardBody, isEncrypted: boolean, plan?: Installment): PaidCard | string {
  const read = (text: string) => decryptIfNeeded(text, isEncrypted)
  const number = read(body.strN).replace(/\s/g, '')
  const { code: brand = '', paymentId } = findCardBrand(number)
  if (!hasCheckDigit(number)) return 'Número do cartão inválido'
  if (!paymentId) return 'Bandeira não autorizada'
  if (hasExpired(read(body.strVL))) return 'Cartão vencido'
  if (!/^\d{3,4}$/.test(strDg)) return 'Código de segurança inválido'
  if (!read(body.strNm) || !read(body.strDc)) return 'Informe os dados do titular do cartão'
  if (!isCpf(read(body.strDc))) return wrongField('strDc')
  if (![paymentId, unknownBrandId].includes(Number(body.paymentId))) return wrongField('paymentId')
  if (!plan) return 'Parcelamento indisponível'
  const isAmountRight = Math.abs(body.installmentValue - plan.value) < 0.02 // it may be rounded differently
  if (!isAmountRight) return wrongField('installmentValue')
  if (strDg === '000') return 'Pagamento não autorizado pela operadora do cartão'
  return {
    brand,
    lastFour: number.slice(-4),
    installments: plan.count,
    installmentValue: plan.value,
    total: plan.total,
    bankReplies: getBankReplies(strDg),
  }
}
