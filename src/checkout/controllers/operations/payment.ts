import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { PaymentMethod } from '#/checkout/models/Payment'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PaymentReply } from '#/checkout/repository/paymentService'
import { encrypted } from '#/core/functions/Functions'
import { runInQueue } from '#/core/functions/runInQueue'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { Refused } from '#/core/repository/http'
import { updateCards as reloadCards } from '#/user/controllers/customerLoaders'
import { stripAccents } from '#/user/controllers/fieldValidators'
import { encryptCard, getFlagCreditCard, saveCard } from '#/user/repository/cards'
import type { CheckoutController } from '../CheckoutController'
import { type DeliveryChoice, type EarlierStep, findStepToRedo, isDeliveryOnServer, toDeliveryParams } from './deliveryChoice'
import { fetchAndSaveEarlierOrderIds } from './earlierOrders'
import { loadTotalsForDelivery } from './resume'

/** With a `step`, the payment wasn't sent, because the customer has to do this step again. */
type PaymentOutcome = PaymentReply & { step?: EarlierStep }

/** Saves how the customer pays. It never throws, because an error may contain card data, which would get into a crash report. */
export async function setPayment(
  checkout: CheckoutController,
  type: PaymentMethod,
  cards: CreditCartModel[] = [],
): Promise<PaymentOutcome> {
  const failureReply = { response: false, message: 'Falha ao gravar pagamento, tente novamente' }
  try {
    const reply = await sendPaymentAndSaveCards(checkout, type, cards)
    return reply ?? failureReply
  } catch (error) {
    return error instanceof Refused ? { response: false, message: error.message } : failureReply
  }
}

/** Returns the reply, which may be a refusal. Undefined after a sign-out, and after a failure without a reason. */
async function sendPaymentAndSaveCards(checkout: CheckoutController, type: PaymentMethod, cards: CreditCartModel[]) {
  const isCardMissing = type === 'C' && !cards.length
  if (isCardMissing) return
  const { deliveryChoice } = checkout
  await Promise.all(cards.map(loadBrandAndPaymentId))
  if (deliveryChoice) preloadEarlierOrderIds(deliveryChoice) // the order that follows this payment needs them
  const reply = await checkout.withCartLock(() => checkAndSendPayment(checkout, type, cards, deliveryChoice))
  // The payment is valid even if its cards can't be saved.
  if (reply?.response) await saveCardsForNextPurchase(cards).catch(() => undefined)
  return reply
}

/** Loads the ids of the customer's earlier orders. If the reply to the next order gets lost, the app finds it by its new id. */
const preloadEarlierOrderIds = ({ buyer }: DeliveryChoice) => void fetchAndSaveEarlierOrderIds(buyer).catch(() => undefined)

/** Call this only inside `withCartLock`, so that the cart doesn't change between the check and the payment. */
async function checkAndSendPayment(
  checkout: CheckoutController,
  type: PaymentMethod,
  cards: CreditCartModel[],
  choice: DeliveryChoice | undefined,
) {
  const step = findStepToRedo(checkout, choice)
  if (!choice || step) return { response: false, message: '', step }
  // An order that was sent for this cart may still reach the service, which would then charge it to the new payment.
  const wasCartSent = checkout.sentOrder?.checkoutId === choice.checkoutId
  if (wasCartSent) return { response: false, message: 'Estamos confirmando seu pedido' }
  checkout.isPaymentValid = false
  if (!isDeliveryOnServer(choice)) {
    // This request puts the chosen delivery back onto the service's cart. Otherwise the payment would be for another delivery.
    const totals = await loadTotalsForDelivery(checkout, choice, 'opcoes-pagamento')
    if (!totals) return
  }
  const reply = await sendPayment(checkout, type, cards, choice)
  // A sign-out during the request clears `deliveryChoice`. The next customer must get neither this payment nor this card.
  const hasSignedOut = checkout.deliveryChoice !== choice
  if (hasSignedOut) return
  if (reply?.response) {
    const cardsWithoutCode = cards.map(card => CreditCartModel.create({ ...card, cvvCard: '' }))
    checkout.payment = { type, cards: cardsWithoutCode }
    checkout.isPaymentValid = true
  }
  return reply
}

function sendPayment(checkout: CheckoutController, type: PaymentMethod, cards: CreditCartModel[], choice: DeliveryChoice) {
  // This is only for a single card. With two cards, the request's body tells for each of them whether it is encrypted.
  const isEncrypted = cards.length === 1 && cards[0]!.encryptOnPayment
  checkout.paymentAtService = 'sending'
  const body = buildPaymentBody(type, cards, choice)
  return runInQueue('payment', () => CheckoutRepository.setPayment(body, choice.checkoutId, isEncrypted)).finally(() => {
    // Set this after a failure too, because the payment may have arrived.
    checkout.paymentAtService = 'sent'
  })
}

/** The service's ids for a billet (payment slip), PIX (instant transfer), and a voucher that covers the whole order. */
const paymentIds = { B: 12, PX: 33, CP: 13 }
const unknownBrandPaymentId = '4'

/** Loads the brand of a saved card while the customer types its security code, so that the payment needn't wait for it. */
export function preloadCardBrand(card: CreditCartModel) {
  // Ignore a failure, because the payment then loads the brand itself.
  loadBrandAndPaymentId(card).catch(() => undefined)
}

/** Sets the card's `flagCard` and `paymentId`, unless they are known. */
async function loadBrandAndPaymentId(card: CreditCartModel) {
  if (card.paymentId) return
  const { codBandeira: brand, idFormaPagamentoVaskor: paymentId } = await getFlagCreditCard(card.cardNumber)
  // Without a `paymentId`, the card pays with the `unknownBrandPaymentId`.
  if (!paymentId) return
  // The service sends each `paymentId` together with its brand. If the brand is missing, the answer can't be trusted.
  if (!brand) throw new Error('A payment without a brand')
  card.paymentId = paymentId
  card.flagCard = brand
}

function buildPaymentBody(type: PaymentMethod, cards: CreditCartModel[], choice: DeliveryChoice) {
  const delivery = toDeliveryParams(choice)
  const common = {
    checkoutId: choice.checkoutId,
    codCliente: delivery.clientId,
    retiraCD: delivery.isPickup,
    idEstabelecimento: delivery.establishmentId,
    opcaoAlternativa: delivery.isAlternativeOption,
    cep: delivery.zipCode,
    ip: Data.deviceIp,
    salvaOpcaoZuno: delivery.saveOptionZuno,
  }
  if (type === 'C') return buildCardPaymentBody(common, cards)
  return { paymentId: paymentIds[type], type, ...common, installmentQuantity: 1 }
}

function buildCardPaymentBody(orderFields: object, cards: CreditCartModel[]) {
  // The service requires the current second as two digits. It isn't known what for.
  const currentSecond = String(new Date().getSeconds()).padStart(2, '0')
  const common = { ...orderFields, strS: currentSecond }
  const isPaidByTwoCards = cards.length === 2
  // `doisCartoes` means "two cards". It takes the place of the `type`.
  if (isPaidByTwoCards) return { ...common, doisCartoes: true, pagamentoDoisCartoes: cards.map(toPartialCardPayment) }
  return { ...common, type: 'CC', ...toCardPayment(cards[0]!) }
}

/** Returns what the payment request says about one of two cards that pay an order together. */
const toPartialCardPayment = (card: CreditCartModel) => ({
  ...toCardPayment(card),
  total: card.total,
  valorJurosParcela: card.interestValueInstallments,
  descriptografarDadosDoCartao: card.encryptOnPayment, // the service decrypts what `toCardPayment` has encrypted
})

function toCardPayment(card: CreditCartModel) {
  const encryptIfRequired = (text: string) => (card.encryptOnPayment ? encrypted(text) : text)
  return {
    paymentId: card.paymentId ?? unknownBrandPaymentId, // stands for the card's brand
    installmentQuantity: card.installmentQuantity,
    installmentValue: card.installmentValue,
    strN: encryptIfRequired(card.cardNumber),
    strDg: card.cvvCard, // the service expects the security code unencrypted
    strDc: encryptIfRequired(card.cardDocument),
    strNm: encryptIfRequired(stripAccents(card.nameCard)),
    strTl: encryptIfRequired(card.phoneCard),
    strVL: encryptIfRequired(card.monthYearCard),
  }
}

async function saveCardsForNextPurchase(cards: CreditCartModel[]) {
  // A saved card needs a brand, so leave out cards whose brand isn't known.
  const cardsToSave = cards.filter(({ saveAfterPayment, flagCard: brand }) => saveAfterPayment && brand)
  const { user } = scope.userController
  if (!user || !cardsToSave.length) return
  // Save the cards for the signed-in person, even if a company pays, because "Meus Cartões" loads the cards of this person.
  await Promise.all(cardsToSave.map(card => saveCard(encryptCard(card, user.idClient))))
  void reloadCards()
}
