/*
 * Renders `OrderDetailTile` with orders parsed from the service's format, and checks when a
 * delivery date appears and how an express forecast is worded.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderDetailTile } from './OrderDetailTile'

afterEach(cleanup)

test.each([
  ['shows when it arrives, if it goes to the customer’s home', { retiraCD: false }, true],
  ['shows no date for a pickup', { retiraCD: true }, false],
  ['shows no date if the service doesn’t say whether it is a pickup', {}, false],
])('a delivery on its way %s', (_, pickup, isDateShown) => {
  // The other conditions for a forecast are met here, so only the pickup flag decides. As there is
  // no first and last day, the promised date is what shows.
  const delivery = { ...pickup, entregaZuno: false, objeto: { ponto: 'ETR' }, dataEntregaPrometida: '10/05/2027' }
  const order = OrderDetailModel.fromJson({ codPedido: 7, entregas: [delivery] })
  render(<OrderDetailTile order={order} delivery={order.deliveries[0]!} />)
  expect(!!screen.queryByText('10/05/2027')).toBe(isDateShown)
})

test.each([
  ['2024-05-07', 'Chegará amanhã, 7 de maio'],
  ['2024-05-05', 'Chegará até o dia 5 de maio'], // the date has passed, and is named only once
])('an express delivery for %s says on 6 May: "%s"', (day, forecast) => {
  // Only `Date` is replaced, so real timers keep running. The clock stands at 15:00 in UTC-3,
  // which is also 6 May in UTC.
  vi.useFakeTimers({ now: new Date('2024-05-06T15:00-03:00'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const order = OrderDetailModel.fromJson({ codPedido: 7, entregas: [{ entregaZuno: true, prazoMaximoEntrega: day }] })
  render(<OrderDetailTile order={order} delivery={order.deliveries[0]!} />)
  // The sentence is spread over nested elements, so the whole text of an element is compared.
  // `getByText` throws unless exactly one element matches.
  screen.getByText((_, element) => element?.textContent === forecast)
})
