import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PaymentReply } from '#/checkout/repository/paymentService'
import { encrypted } from '#/core/functions/Functions'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { randomId } from '#/platform/randomId'
import { encipheredCard, getFlagCreditCard, saveCard } from '#/user/repository/cards'
import type { CheckoutController } from '../CheckoutController'
import { readEarlierOrders } from './earlierOrders'
import { inChange } from './heldPayment'

/**
 * Puts the chosen payment on the server's cart; nothing is charged before the order. Whatever goes wrong is a refusal:
 * the error may speak of the card, so it goes nowhere.
 */
export async function setPayment(checkout: CheckoutController): Promise<PaymentReply> {
  const reply = await choosePayment(checkout).catch(() => undefined)
  return reply ?? { response: false, message: 'Falha ao gravar pagamento, tente novamente' }
}

async function choosePayment(checkout: CheckoutController) {
  const { checkoutId, clientId, paymentType, paymentCards: cards } = checkout
  const paysByCard = paymentType === 'C'
  if (paysByCard && !cards.length) return
  if (paysByCard) await Promise.all(cards.map(findBrand))

  void readEarlierOrders(checkout, clientId)
  const reply = await inChange(checkout, () => record(checkout, checkoutId))
  if (reply?.response && paysByCard) await saveCards(checkout).catch(() => undefined)
  return reply
}

async function record(checkout: CheckoutController, checkoutId: number | null) {
  // ordered or emptied in another tab meanwhile
  if (checkoutId === null || checkout.checkoutId !== checkoutId) return
  // the order may still come, and would take this payment for the one that its customer has seen
  if (checkout.sentOrder?.checkoutId === checkoutId) return { response: false, message: 'Estamos confirmando seu pedido' }
  const { paymentType, paymentCards: cards } = checkout
  checkout.mayHavePayment = true
  const isEncrypted = paymentType === 'C' && cards.length === 1 && cards[0]!.encryptOnPayment
  const reply = await CheckoutRepository.setPayment(bodyOf(checkout), checkoutId, isEncrypted)
  if (reply?.response) {
    checkout.recordedPayment = randomId()
    checkout.cart = { ...checkout.cart, payment: checkout.recordedPayment }
  }
  return reply
}

async function findBrand(card: CreditCartModel) {
  const { codBandeira, idFormaPagamentoVaskor } = await getFlagCreditCard(card.cardNumber)
  if (!idFormaPagamentoVaskor || idFormaPagamentoVaskor === 'null') {
    card.paymentId = '4'
    return
  }
  if (!codBandeira) throw new Error('A payment without a brand')
  card.paymentId = idFormaPagamentoVaskor
  card.flagCard = codBandeira
}

function bodyOf(checkout: CheckoutController) {
  const { checkoutId, clientId, zipCode, pickupSelected, paymentType, paymentCards } = checkout
  const common = {
    checkoutId,
    codCliente: clientId,
    retiraCD: pickupSelected,
    idEstabelecimento: (pickupSelected && checkout.establishmentPickup?.id) || null,
    opcaoAlternativa: checkout.alternativeOption,
    cep: zipCode,
    ip: Data.deviceIp,
  }
  const salvaOpcaoZuno = checkout.resumeOrderModel?.isZunoDelivery ?? false
  if (paymentType !== 'C') {
    const paymentId = { CP: 13, PX: 33 }[paymentType as string] ?? 12
    return { paymentId, type: paymentType, ...common, installmentQuantity: 1, salvaOpcaoZuno }
  }

  const strS = String(new Date().getSeconds()).padStart(2, '0')
  if (paymentCards.length === 2) {
    const pagamentoDoisCartoes = paymentCards.map(card => ({
      ...planOf(card),
      total: card.total,
      valorJurosParcela: card.interestValueInstallments,
      ...dataOf(card),
      descriptografarDadosDoCartao: card.encryptOnPayment,
    }))
    return { ...common, doisCartoes: true, strS, pagamentoDoisCartoes, salvaOpcaoZuno }
  }
  const card = paymentCards[0]!
  return { type: 'CC', ...common, ...planOf(card), strS, ...dataOf(card), salvaOpcaoZuno }
}

const planOf = ({ paymentId, installmentQuantity, installmentValue }: CreditCartModel) => ({
  paymentId,
  installmentQuantity,
  installmentValue,
})

function dataOf(card: CreditCartModel) {
  const sent = (text: string) => (card.encryptOnPayment ? encrypted(text) : text)
  return {
    strN: sent(card.cardNumber),
    strDg: card.cvvCard,
    strDc: sent(card.cardDocument),
    strNm: sent(card.nameCard),
    strTl: sent(card.phoneCard),
    strVL: sent(card.monthYearCard),
  }
}

/** Keeps the cards that the customer ticked. The payment stands whether or not that works. */
async function saveCards(checkout: CheckoutController) {
  // where "Meus Cartões" looks for them, though a company pays
  const owner = scope.userController?.user?.idClient ?? checkout.clientId
  const records = checkout.paymentCards
    .filter(card => card.saveAfterPayment && card.flagCard)
    .map(card => encipheredCard(card, owner))
  checkout.paymentEntries = records
  await Promise.all(records.map(saveCard))
}
