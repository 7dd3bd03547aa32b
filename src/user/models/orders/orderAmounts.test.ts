/*
 * Checks which rows `getOrderAmountRows` adds to the four usual ones, using payments parsed by
 * `Pagamento.fromJson`.
 */
import { expect, test } from 'vitest'
import { getOrderAmountRows } from './orderAmounts'
import { Pagamento } from './Pagamento'

const card = { type: 'CC', subTotal: 500, frete: 20 }

// With interest: 500 + 20 + 30 - 10 - 40 = 500, so a total of 562.5 leaves 62.5. The 0.06 left of
// 520.06 is below the limit of 0.2. "MA" gets no interest row, although 80 is unexplained.
test.each([
  ['only products and freight', card, 520, {}],
  ['a warranty', { ...card, type: 'PX', garantiaEstendida: 59.9 }, 579.9, { 'GARANTIA ESTENDIDA:': 59.9 }],
  [
    'interest, a discount and a voucher',
    { ...card, garantiaEstendida: 30, desconto: 10, valorVoucherCupom: 40 },
    562.5,
    { 'GARANTIA ESTENDIDA:': 30, 'JUROS:': 62.5 },
  ],
  ['the cents of rounded instalments', card, 520.06, {}],
  ['a price agreed with a salesperson', { ...card, type: 'MA' }, 600, {}],
])('the extra rows of an order with %s', (_, payment, total, extraRows) => {
  const rows = getOrderAmountRows(Pagamento.fromJson(payment), total).map(({ label, value }) => [label, value])
  const usualLabels = ['SUB-TOTAL', 'FRETE:', 'DESCONTO:', 'VALE:']
  expect(Object.fromEntries(rows.filter(([label]) => !usualLabels.includes(String(label))))).toEqual(extraRows)
  // The usual rows must be there even if their amount is 0.
  expect(rows.filter(([label]) => usualLabels.includes(String(label)))).toHaveLength(4)
})
