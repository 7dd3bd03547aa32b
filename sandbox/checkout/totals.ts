import type { Installment } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'
import type { Cart, CartLine } from './carts'
import { getCouponValue } from './coupons'
import { getPointsBalance } from './points'

const REAIS_PER_POINT = 0.01

const sum = (values: number[]) => toCents(values.reduce((one, other) => one + other, 0))
const getCashTotal = ({ cashPrice, quantity }: CartLine) => cashPrice * quantity
const getDeadlineTotal = ({ price, quantity }: CartLine) => price * quantity

export type Totals = ReturnType<typeof calculateTotals>

/** Calculates what a cart costs with this freight: `total` if it is paid in cash, `totalDeadline` if in instalments. */
export function calculateTotals(cart: Cart, freight: number) {
  const products = sum(cart.lines.map(getCashTotal))
  const productsDeadline = sum(cart.lines.map(getDeadlineTotal))
  const warranties = sum(cart.lines.map(line => (findWarranty(line)?.price ?? 0) * line.quantity))
  const gross = toCents(products + warranties + freight)
  const grossDeadline = toCents(productsDeadline + warranties + freight)

  const coupon = toCents(Math.min(grossDeadline, getCouponValue(cart, productsDeadline)))
  // points can pay for at most 30 % of the store's own products, and for nothing that other sellers sell
  const ownProducts = sum(cart.lines.filter(({ product }) => !product.seller).map(getCashTotal))
  const usablePoints = Math.min(getPointsBalance(cart.customer), Math.floor((Math.round(ownProducts * 100) * 3) / 10))
  const points = cart.usesPoints ? usablePoints : 0
  const discount = coupon + points * REAIS_PER_POINT
  const totalDeadline = toCents(Math.max(0, grossDeadline - discount))

  const cashOnCardLines = cart.lines.filter(({ product }) => product.isCashOnCard)
  const cashOnCardDiscount = sum(cashOnCardLines.map(line => getDeadlineTotal(line) - getCashTotal(line)))
  return {
    products,
    productsDeadline,
    warranties,
    coupon,
    usablePoints,
    usablePointsValue: toCents(usablePoints * REAIS_PER_POINT),
    total: toCents(Math.max(0, gross - discount)),
    totalDeadline,
    /** The discount for a customer who pays by card in a single instalment. */
    cardDiscount: Math.min(cashOnCardDiscount, totalDeadline),
    points: getPointsBalance(cart.customer),
    earnedPoints: Math.floor(products),
  }
}

/** Returns the instalment plans for a payment by one card. Empty if discounts cover the whole order. */
export const getInstallmentPlans = ({ totalDeadline, cardDiscount }: Totals) =>
  totalDeadline > 0 ? buildInstallments(totalDeadline, cardDiscount) : []

export const findWarranty = ({ product, warrantyId }: Cart['lines'][number]) =>
  product.warranties.find(({ id }) => id === warrantyId)

export const toInstallmentsJson = (installments: Installment[]) =>
  installments.map(each => ({
    quantidadeParcelas: each.count,
    valorParcela: each.value,
    valorTotal: each.total,
    valorDescontoParcela: each.discount,
    valorJurosParcela: each.interest,
    porcentagemJurosParcela: each.interestRate,
    exibirDetalhesParcela: each.interestFree,
  }))
