import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderDetailTile } from './OrderDetailTile'

afterEach(cleanup)

test.each([
  ['shows when it arrives, if it goes to the customer’s home', { retiraCD: false }, true],
  ['shows no date for a pickup', { retiraCD: true }, false],
  ['shows no date if the service doesn’t say whether it is a pickup', {}, false],
])('a delivery on its way %s', (_, pickup, isDateShown) => {
  const delivery = { ...pickup, entregaZuno: false, objeto: { ponto: 'ETR' }, dataEntregaPrometida: '10/05/2027' }
  const order = OrderDetailModel.fromJson({ codPedido: 7, entregas: [delivery] })
  render(<OrderDetailTile order={order} delivery={order.deliveries[0]!} />)
  expect(!!screen.queryByText('10/05/2027')).toBe(isDateShown)
})
