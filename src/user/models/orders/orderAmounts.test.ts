import { expect, test } from 'vitest'
import { getOrderAmounts } from './orderAmounts'
import { Pagamento } from './Pagamento'

const card = { type: 'CC', subTotal: 500, frete: 20 }

test.each([
  ['nothing but products and freight', card, 520, {}],
  ['a warranty', { ...card, type: 'PX', garantiaEstendida: 59.9 }, 579.9, { 'GARANTIA ESTENDIDA:': 59.9 }],
  [
    'interest, beside a discount and a voucher',
    { ...card, garantiaEstendida: 30, desconto: 10, valorVoucherCupom: 40 },
    562.5,
    { 'GARANTIA ESTENDIDA:': 30, 'JUROS:': 62.5 },
  ],
  ['the cents of rounded instalments', card, 520.06, {}],
  ['a price agreed with a seller', { ...card, type: 'MA' }, 600, {}],
])('an order shows all that it is made up of: %s', (_, payment, total, more) => {
  const rows = getOrderAmounts(Pagamento.fromJson(payment), total).map(({ label, value }) => [label, value])
  const usual = ['SUB-TOTAL', 'FRETE:', 'DESCONTO:', 'VALE:']
  expect(Object.fromEntries(rows.filter(([label]) => !usual.includes(String(label))))).toEqual(more)
  expect(rows.filter(([label]) => usual.includes(String(label)))).toHaveLength(4)
})
