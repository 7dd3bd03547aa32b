import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { CartGone } from '#/checkout/repository/CartGone'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import type { CheckoutController } from '../CheckoutController'
import { tellDearer } from '../cart/seenPrices'
import { takeBackPayment } from './heldPayment'
import { leaveCart } from './reset'

export interface ResumeQuestion {
  clientId: number
  establishmentId?: number | null
  isPickup?: boolean
  screen: string
  calculatesShipping: boolean
  /** The freight is only tried out, for the cart. */
  isSimulation: boolean
  zipCode: string
  saveOptionZuno?: boolean
  step?: string
}

const stepsBeforePayment = ['carrinho', 'opcoes-entrega', 'opcoes-pagamento']

/** Loads the server's view of the cart into the checkout. */
export async function getResumeOrder(checkout: CheckoutController, question: ResumeQuestion) {
  const { checkoutId } = checkout
  if (checkoutId === null) throw new Error('There is no cart yet')
  const isNewest = checkout.newestResume()

  // an order that is under way needs its payment
  const isOrdering = !!checkout.ordering || checkout.isConfirmingOrder
  if (!isOrdering && isPaymentOver(checkout, question.screen)) checkout.mayHavePayment = !(await takeBackPayment(checkout))

  const { cartProducts, turns } = checkout
  const zipCode = question.zipCode.trim().replaceAll('-', '')
  const resume = await CheckoutRepository.getResumeOrder({
    ...question,
    checkoutId,
    zipCode,
    isAlternativeOption: checkout.alternativeOption,
    saveOptionZuno: question.saveOptionZuno ?? checkout.resumeOrderModel?.isZunoDelivery,
  }).catch(error => {
    if (error instanceof CartGone && !isOrdering) leaveCart(checkout)
    throw error
  })
  if (!isNewest() || checkout.checkoutId !== checkoutId) return

  checkout.zipCode = zipCode
  checkout.clientId = question.clientId
  show(checkout, resume, question.isSimulation)
  if (question.screen === 'opcoes-entrega') checkout.deliveryZunoStartedCutOffDate = resume.expressCutOff
  checkout.followPhone()
  // the server knows best what the cart holds, but not yet of what was changed meanwhile
  if (resume.isCartTold && checkout.cartProducts === cartProducts && checkout.turns === turns) {
    const hasDiscount = resume.isUsesPoints || resume.valueCouponValueDeadline > 0
    checkout.cart = { ...checkout.cart, customer: resume.customerId, lines: resume.items.map(lineOf), hasDiscount }
    checkout.areLinesKnown = true
    tellDearer(resume.items)
  }
  // also to the page whose own question this one has overtaken
  checkout.notifyListeners()
}

/** The customer is back at a step before it. A mere look at the cart leaves what was recorded in another tab. */
function isPaymentOver({ cart: { payment }, recordedPayment, mayHavePayment }: CheckoutController, screen: string) {
  if (!stepsBeforePayment.includes(screen)) return false
  return payment ? screen !== 'carrinho' || payment === recordedPayment : mayHavePayment
}

/** The reload after a change of the cart. A freight that was shown is tried out again, or it would come and go with each tap. */
export async function reloadCart(checkout: CheckoutController) {
  const { zipCode, zipCodeShippingSimulator, shippingSimulated, shippingCalculated } = checkout
  const calculatesShipping = !!zipCodeShippingSimulator || !zipCode || shippingSimulated || shippingCalculated
  await getResumeOrder(checkout, {
    clientId: 0,
    screen: 'carrinho',
    calculatesShipping,
    isSimulation: calculatesShipping,
    zipCode: zipCodeShippingSimulator || zipCode,
  })
}

function show(checkout: CheckoutController, resume: ResumeOrderModel, isSimulation: boolean) {
  checkout.resumeOrderModel = resume
  checkout.alternativeOption = resume.isAlternativeOption
  checkout.pickupSelected = resume.isPickupChecked
  checkout.pickupUnavailable = !!checkout.establishmentPickup && !resume.isPickupChecked
  if (!resume.isPickupChecked) checkout.establishmentPickup = null

  const isPriced = resume.customerShippingValue >= 0 && resume.isShippingCalculated
  checkout.shippingCalculated = isPriced && !isSimulation
  checkout.shippingSimulated = isPriced && isSimulation

  showDiscount(checkout, resume)
}

function showDiscount(checkout: CheckoutController, resume: ResumeOrderModel) {
  checkout.usesPoints = resume.isUsesPoints
  checkout.appliedDiscountValue = resume.isUsesPoints
    ? Number(resume.quantityTotalValuePointsBalanceOrder.replace(',', '.')) || 0
    : resume.valueCouponValueDeadline

  if (isCoveredByVoucher(resume)) {
    checkout.paymentType = 'CP'
    checkout.paymentDefined = true
    checkout.paymentTotalValue = resume.totalValueDeadline
  } else if (checkout.paymentType === 'CP') {
    checkout.paymentType = ''
    checkout.paymentDefined = false
  }
}

/** A total from which the voucher is already taken off says only at 0 that nothing is left to pay. */
function isCoveredByVoucher(resume: ResumeOrderModel) {
  const { isUsesPoints, valueCouponValueDeadline: voucher, totalValueDeadline: total, subTotalValueDeadline } = resume
  const isFullPrice = total >= subTotalValueDeadline + Math.max(0, resume.customerShippingValue)
  return !isUsesPoints && voucher > 0 && voucher >= total && (total <= 0 || isFullPrice)
}

const lineOf = (item: ItensProductResumeOrderModel): CartProductModel => ({
  idProduct: item.productId,
  quantity: item.quantity,
  idWarranty: item.warrantyId,
  ppl: item.hashPpl,
  title: item.title,
  category: item.category ?? '',
})
