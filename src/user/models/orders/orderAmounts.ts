import type { Pagamento } from './Pagamento'

/** Rounded instalments leave a few cents open, which are no interest. */
const maxRoundingError = 0.2

/** What an order's total is made up of. A warranty and interest have a row where there is any. */
export function getOrderAmounts({ type, subTotal, freight, warranties, discount, voucher }: Pagamento, total: number) {
  const rest = total - (subTotal + freight + warranties - discount - voucher)
  const interest = type === 'CC' && rest > maxRoundingError ? rest : 0
  return [
    { label: 'SUB-TOTAL', value: subTotal },
    ...(warranties ? [{ label: 'GARANTIA ESTENDIDA:', value: warranties }] : []),
    { label: 'FRETE:', value: freight },
    ...(interest ? [{ label: 'JUROS:', value: interest }] : []),
    { label: 'DESCONTO:', value: discount },
    { label: 'VALE:', value: voucher },
  ]
}
