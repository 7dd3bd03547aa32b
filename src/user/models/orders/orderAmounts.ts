import type { Pagamento } from './Pagamento'

/** Instalments are rounded, so their sum may differ from the price by a few cents, even without interest. */
const maxRoundingError = 0.2

/** Returns the rows that explain the order's total. Leaves out warranties of 0, and interest that is only a rounding error. */
export function getOrderAmountRows({ type, subTotal, freight, warranties, discount, voucher }: Pagamento, total: number) {
  const totalWithoutInterest = subTotal + freight + warranties - discount - voucher
  // the service doesn't send the interest of a card payment: it is the part of the total that the other amounts don't explain
  const isPaidByCard = type === 'CC'
  const interest = isPaidByCard ? total - totalWithoutInterest : 0
  const warrantyRows = warranties ? [{ label: 'GARANTIA ESTENDIDA:', value: warranties }] : []
  const interestRows = interest > maxRoundingError ? [{ label: 'JUROS:', value: interest }] : []
  return [
    { label: 'SUB-TOTAL', value: subTotal },
    ...warrantyRows,
    { label: 'FRETE:', value: freight },
    ...interestRows,
    { label: 'DESCONTO:', value: discount },
    { label: 'VALE:', value: voucher },
  ]
}
