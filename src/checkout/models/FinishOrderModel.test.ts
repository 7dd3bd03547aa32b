import { expect, test } from 'vitest'
import { FinishOrderModel } from './FinishOrderModel'

test.each([
  ['30092026', '30/09/2026'],
  ['2026-09-30', '30/09/2026'],
  ['30.09.2026', '30/09/2026'],
  ['2026/09/30', '2026/09/30'], // an unknown format: the customer needs the date all the same
  ['', null],
])('the due date %j of a billet is shown as %j', (billetExpiration, shown) => {
  const order = FinishOrderModel.create({} as Parameters<typeof FinishOrderModel.create>[0])
  order.billetExpiration = billetExpiration
  expect(order.dateExpiration).toBe(shown)
})
