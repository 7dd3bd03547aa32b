import { Hono } from 'hono'
import type { Installment } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'
import { decrypt } from '../client/cipher'
import { accepted, refused } from '../client/outcomes'
import { type BankReplies, getBankReplies } from './bankReplies'
import { findCardBrand, hasCheckDigit, hasExpired } from './cardChecks'
import { type Cart, findCart } from './carts'
import { type Choice, findDeliveryOptions, getChosenDelivery, saveChosenDelivery } from './deliveries'
import { calculateTotals, getInstallmentPlans, installmentsJson } from './totals'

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
  bankReplies: BankReplies
}

interface PaymentBody extends Choice, CardBody {
  codCliente: number
  checkoutId: number
  cep: string
  type?: Payment['type']
  doisCartoes?: boolean
  pagamentoDoisCartoes?: SharedCardBody[]
}

interface CardBody extends Record<'strN' | 'strDg' | 'strDc' | 'strNm' | 'strTl' | 'strVL', string> {
  installmentQuantity: number
}

/** One of two cards. Its total holds the interest. */
interface SharedCardBody extends CardBody {
  total: number
  valorJurosParcela: number
  descriptografarDadosDoCartao: boolean
}

const LEAST_OF_CARD = 50
/** Runs out of everything as soon as somebody pays. */
const FICKLE_STORE = 2

export const payments = new Hono()
  .post('/pagamento', async c => {
    const body: PaymentBody = await c.req.json()
    const cart = findCart(body.checkoutId)
    if (!cart?.lines.length) return c.json(refused('Carrinho não encontrado'), 404)
    if (cart.customer !== body.codCliente) return c.json(refused('Este carrinho é de outro cliente.'))
    cart.payment = null
    const payment = (await getDeliveryRefusal(cart, body)) ?? parsePayment(cart, body, c.req.query('encriptedData') === 'true')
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

  // only who pays both cards at once gets the discount
  .post('/parcelamento-dois-cartoes', async c => {
    const { valorTotal, valorDesconto, concedeDescontoPagamentosAVista } = await c.req.json()
    const plans = buildInstallments(Number(valorTotal), concedeDescontoPagamentosAVista ? Number(valorDesconto) : 0)
    return c.json({ results: installmentsJson(plans) })
  })

/** Why the order can't be delivered as the customer was told; a billet turns the express delivery into the ordinary one. */
async function getDeliveryRefusal(cart: Cart, body: PaymentBody) {
  const { storeId, value, isExpress } = cart.delivery
  if (storeId === FICKLE_STORE) {
    cart.lostStoreId = storeId
    return 'A loja escolhida não tem mais todos os produtos.'
  }
  const offer = await findDeliveryOptions(cart, body.cep)
  const isBillet = body.type === 'B'
  const salvaOpcaoZuno = isBillet ? isExpress : (body.salvaOpcaoZuno ?? isExpress)
  const way = getChosenDelivery(offer, { ...body, salvaOpcaoZuno })
  const isDearer = String(body.cep).endsWith('998') && way.value > 0
  if (!offer || isDearer || way.value !== value) return 'Inconsistência no valor do frete'
  if (isBillet && isExpress) saveChosenDelivery(cart, body.cep, getChosenDelivery(offer, { ...body, salvaOpcaoZuno: false }))
}

/** The payment, or why the service refuses it. */
function parsePayment(cart: Cart, body: PaymentBody, isEncrypted: boolean): Payment | string {
  const totals = calculateTotals(cart, cart.delivery.value)
  const { total, totalDeadline, cardDiscount } = totals
  const type = body.doisCartoes ? 'CC' : body.type!
  if (type === 'CP') return totalDeadline > 0 ? 'O vale não cobre o valor do pedido.' : { type, total: 0, cards: [] }
  if (type === 'B' || type === 'PX') return { type, total, cards: [] }
  if (type !== 'CC') return `Forma de pagamento desconhecida: ${type}`
  if (!body.doisCartoes) {
    const card = paidCard(body, isEncrypted, findPlan(getInstallmentPlans(totals), body))
    return typeof card === 'string' ? card : { type, total: card.total, cards: [card] }
  }

  const bodies = body.pagamentoDoisCartoes!
  const numbers = bodies.map(each => decryptIfNeeded(each.strN, each.descriptografarDadosDoCartao).replace(/\s/g, ''))
  if (new Set(numbers).size < 2) return 'O pagamento com dois cartões não pode usar o mesmo cartão!'
  const cards = bodies.map(each => paidCard(each, each.descriptografarDadosDoCartao, findSharedPlan(each)))
  const refusal = cards.find(card => typeof card === 'string')
  if (refusal) return refusal as string

  const paysAtOnce = bodies.every(({ installmentQuantity }) => installmentQuantity === 1)
  const due = paysAtOnce ? totalDeadline - cardDiscount : totalDeadline
  const shares = bodies.map(getCardShare)
  if (shares.some(share => share < LEAST_OF_CARD - 0.1)) return 'O valor mínimo por cartão é de R$ 50,00.'
  if (Math.abs(shares[0]! + shares[1]! - due) > 0.2) return 'O valor dos cartões não é o do pedido.'
  return { type, total: toCents(bodies[0]!.total + bodies[1]!.total), cards: cards as PaidCard[] }
}

const findPlan = (plans: Installment[], { installmentQuantity }: CardBody) =>
  plans.find(({ count }) => count === installmentQuantity)

/** What a card pays of the order itself, to the few cents that rounded instalments leave open. */
const getCardShare = ({ total, valorJurosParcela, installmentQuantity }: SharedCardBody) =>
  toCents(total - (valorJurosParcela || 0) * installmentQuantity)

/** The plan that the customer saw, if the service offers such a one. */
function findSharedPlan(body: SharedCardBody) {
  const plan = findPlan(buildInstallments(getCardShare(body)), body)
  return plan && Math.abs(plan.total - body.total) < 0.2
    ? { ...plan, value: toCents(body.total / plan.count), total: body.total }
    : undefined
}

const decryptIfNeeded = (text: string, isEncrypted: boolean) => (isEncrypted ? (decrypt(text) ?? '') : text)

function paidCard({ strDg, ...body }: CardBody, isEncrypted: boolean, plan?: Installment): PaidCard | string {
  const plain = (text: string) => decryptIfNeeded(text, isEncrypted)
  const number = plain(body.strN).replace(/\s/g, '')
  const { code: brand = '', paymentId } = findCardBrand(number)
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
    bankReplies: getBankReplies(strDg),
  }
}
