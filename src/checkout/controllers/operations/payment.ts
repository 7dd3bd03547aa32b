import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { PaymentMethod } from '#/checkout/models/Payment'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PaymentReply } from '#/checkout/repository/paymentService'
import { encrypted } from '#/core/functions/Functions'
import { runInQueue } from '#/core/functions/runInQueue'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { Refused } from '#/core/repository/http'
import { updateCards } from '#/user/controllers/customerLoaders'
import { encryptCard, getFlagCreditCard, saveCard } from '#/user/repository/cards'
import type { CheckoutController } from '../CheckoutController'
import { type DeliveryChoice, findStepToRedo, isDeliveryOnServer, type PurchaseStep, toDeliveryParams } from './deliveryChoice'
import { saveEarlierOrders } from './earlierOrders'
import { loadChosenOrder } from './resume'

/** Where nothing was sent because the cart or its customer has changed: the step that has to be done again. */
type PaymentOutcome = PaymentReply & { step?: PurchaseStep }

/**
 * Puts the payment on the server's cart; nothing is charged before the order. Whatever goes wrong is a refusal: the
 * error may speak of the card, so it goes nowhere.
 */
export async function setPayment(
  checkout: CheckoutController,
  type: PaymentMethod,
  cards: CreditCartModel[] = [],
): Promise<PaymentOutcome> {
  const reply = await sendPaymentAndSaveCards(checkout, type, cards).catch(error =>
    error instanceof Refused ? { response: false, message: error.message } : undefined,
  )
  return reply ?? { response: false, message: 'Falha ao gravar pagamento, tente novamente' }
}

async function sendPaymentAndSaveCards(checkout: CheckoutController, type: PaymentMethod, cards: CreditCartModel[]) {
  const { deliveryChoice } = checkout
  if (type === 'C' && !cards.length) return
  await Promise.all(cards.map(loadCardBrand))

  if (deliveryChoice) saveEarlierOrders(deliveryChoice.buyer).catch(() => undefined)
  const reply = await checkout.withCartLock(() => sendPayment(checkout, type, cards, deliveryChoice))
  if (reply?.response) await saveCards(cards).catch(() => undefined)
  return reply
}

/** In the cart's turn: whatever came before has done its work, and nothing comes between. */
async function sendPayment(
  checkout: CheckoutController,
  type: PaymentMethod,
  cards: CreditCartModel[],
  choice: DeliveryChoice | undefined,
) {
  const step = findStepToRedo(checkout, choice)
  if (!choice || step) return { response: false, message: '', step }
  const { checkoutId } = choice
  // an order of this cart may still arrive, and would be charged to this payment
  if (checkout.sentOrder?.checkoutId === checkoutId) return { response: false, message: 'Estamos confirmando seu pedido' }
  checkout.isPaymentValid = false
  if (!isDeliveryOnServer(choice) && !(await loadChosenOrder(checkout, choice, 'opcoes-pagamento'))) return
  const isEncrypted = cards.length === 1 && cards[0]!.encryptOnPayment
  // A look at the cart removes no payment until this one is answered, otherwise it would remove this one.
  checkout.hasPaymentToRemove = false
  const body = buildPaymentBody(type, cards, choice)
  const reply = await runInQueue('payment', () => CheckoutRepository.setPayment(body, checkoutId, isEncrypted)).finally(() => {
    checkout.hasPaymentToRemove = true
  })
  // the customer has gone: neither the payment nor the card that they wanted to keep is for the next one
  if (checkout.deliveryChoice !== choice) return
  if (reply?.response) {
    checkout.payment = { type, cards: cards.map(card => CreditCartModel.of({ ...card, cvvCard: '' })) }
    checkout.isPaymentValid = true
  }
  return reply
}

/** What the service calls each way to pay; by card where nobody could name the brand. */
const paymentIds: Record<PaymentMethod, string | number> = { C: '4', B: 12, PX: 33, CP: 13 }

/** Learns what the service calls a payment with this card, once: of a saved one while its customer types the security code. */
export async function loadCardBrand(card: CreditCartModel) {
  if (card.paymentId) return
  const { codBandeira, idFormaPagamentoVaskor } = await getFlagCreditCard(card.cardNumber)
  if (!idFormaPagamentoVaskor) return
  if (!codBandeira) throw new Error('A payment without a brand')
  card.paymentId = idFormaPagamentoVaskor
  card.flagCard = codBandeira
}

function buildPaymentBody(type: PaymentMethod, cards: CreditCartModel[], choice: DeliveryChoice) {
  const place = toDeliveryParams(choice)
  const common = {
    checkoutId: choice.checkoutId,
    codCliente: place.clientId,
    retiraCD: place.isPickup,
    idEstabelecimento: place.establishmentId,
    opcaoAlternativa: place.isAlternativeOption,
    cep: place.zipCode,
    ip: Data.deviceIp,
  }
  const salvaOpcaoZuno = place.saveOptionZuno
  if (type !== 'C') return { paymentId: paymentIds[type], type, ...common, installmentQuantity: 1, salvaOpcaoZuno }

  const strS = String(new Date().getSeconds()).padStart(2, '0')
  if (cards.length === 2) {
    const pagamentoDoisCartoes = cards.map(card => ({
      ...toPlanFields(card),
      total: card.total,
      valorJurosParcela: card.interestValueInstallments,
      ...toCardFields(card),
      descriptografarDadosDoCartao: card.encryptOnPayment,
    }))
    return { ...common, doisCartoes: true, strS, pagamentoDoisCartoes, salvaOpcaoZuno }
  }
  const card = cards[0]!
  return { type: 'CC', ...common, ...toPlanFields(card), strS, ...toCardFields(card), salvaOpcaoZuno }
}

const toPlanFields = ({ paymentId, installmentQuantity, installmentValue }: CreditCartModel) => ({
  paymentId: paymentId ?? paymentIds.C,
  installmentQuantity,
  installmentValue,
})

function toCardFields(card: CreditCartModel) {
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
async function saveCards(cards: CreditCartModel[]) {
  // they belong to the person, though a company pays: "Meus Cartões" looks for them there
  const { user } = scope.userController
  const marked = cards.filter(card => card.saveAfterPayment && card.flagCard)
  if (!user || !marked.length) return
  await Promise.all(marked.map(card => saveCard(encryptCard(card, user.idClient))))
  void updateCards()
}
