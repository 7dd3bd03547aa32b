import type { Installment } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'
import type { Cart, CartLine } from './carts'
import { getCouponValue } from './coupons'
import { getPointsBalance } from './points'

const REAIS_PER_POINT = 0.01

const sum = (values: number[]) => toCents(values.reduce((one, other) => one + other, 0))
const cash = ({ cashPrice, quantity }: CartLine) => cashPrice * quantity

/** What a cart costs, in cash and in instalments, with a given freight. */
export function calculateTotals(cart: Cart, freight: number) {
  const products = sum(cart.lines.map(cash))
  const productsDeadline = sum(cart.lines.map(line => line.price * line.quantity))
  const warranties = sum(cart.lines.map(line => (findWarranty(line)?.price ?? 0) * line.quantity))
  const gross = toCents(products + warranties + freight)
  const grossDeadline = toCents(productsDeadline + warranties + freight)

  const coupon = toCents(Math.min(grossDeadline, getCouponValue(cart, productsDeadline)))
  // points pay at most three tenths of what the store itself sells
  const ownProducts = sum(cart.lines.filter(({ product }) => !product.seller).map(cash))
  const usablePoints = Math.min(getPointsBalance(cart.customer), Math.floor((Math.round(ownProducts * 100) * 3) / 10))
  const points = cart.usesPoints ? usablePoints : 0
  const discount = coupon + points * REAIS_PER_POINT
  const totalDeadline = toCents(Math.max(0, grossDeadline - discount))

  const cashOnCard = sum(
    cart.lines.filter(({ product }) => product.isCashOnCard).map(line => line.price * line.quantity - cash(line)),
  )
  return {
    products,
    productsDeadline,
    warranties,
    coupon,
    usablePoints,
    usablePointsValue: toCents(usablePoints * REAIS_PER_POINT),
    total: toCents(Math.max(0, gross - discount)),
    totalDeadline,
    /** What a card that pays at once costs less. */
    cardDiscount: Math.min(cashOnCard, totalDeadline),
    points: getPointsBalance(cart.customer),
    earnedPoints: Math.floor(products),
  }
}

/** The plans in which one card can pay; none when nothing is left to pay. */
export const getInstallmentPlans = ({ totalDeadline, cardDiscount }: ReturnType<typeof calculateTotals>) =>
  totalDeadline > 0 ? buildInstallments(totalDeadline, cardDiscount) : []

export const findWarranty = ({ product, warrantyId }: Cart['lines'][number]) =>
  product.warranties.find(({ id }) => id === warrantyId)

export const installmentsJson = (installments: Installment[]) =>
  installments.map(each => ({
    quantidadeParcelas: each.count,
    valorParcela: each.value,
    valorTotal: each.total,
    valorDescontoParcela: each.discount,
    valorJurosParcela: each.interest,
    porcentagemJurosParcela: each.interestRate,
    exibirDetalhesParcela: each.interestFree,
  }))
