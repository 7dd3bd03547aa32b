import type { Pagamento } from './Pagamento'

/** Instalments are rounded, so a difference of a few cents is no interest. */
const maxRoundingError = 0.2

/** Returns the rows that add up to the order's total. Those for warranties and interest are left out if they are 0. */
export function getOrderAmounts({ type, subTotal, freight, warranties, discount, voucher }: Pagamento, total: number) {
  const difference = total - (subTotal + freight + warranties - discount - voucher)
  const interest = type === 'CC' && difference > maxRoundingError ? difference : 0
  return [
    { label: 'SUB-TOTAL', value: subTotal },
    ...(warranties ? [{ label: 'GARANTIA ESTENDIDA:', value: warranties }] : []),
    { label: 'FRETE:', value: freight },
    ...(interest ? [{ label: 'JUROS:', value: interest }] : []),
    { label: 'DESCONTO:', value: discount },
    { label: 'VALE:', value: voucher },
  ]
}
