/*
 * Checks that `OrderPayment` names each way of paying, whether the service sends a list, a single
 * payment or none.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderPayment } from './OrderPayment'

afterEach(cleanup)

/**
 * Together the two payments make up the total of 100 used below: 30 by PIX and 2 times 35 by card.
 */
const pix = { type: 'PX', nomeExibicaoFormaPagamento: 'Pix', installmentQuantity: 1, installmentValue: '30.00' }
const card = { type: 'CC', nomeExibicaoFormaPagamento: 'Visa final 1111', installmentQuantity: 2, installmentValue: '35.00' }

test.each([
  ['by PIX and card', [pix, card], ['PIX', 'Visa final 1111']],
  ['by PIX, if the service sends one payment instead of a list', pix, ['PIX']],
  ['manually, if the service sends no payment', undefined, ['O PEDIDO FOI FEITO MANUAL']],
])('the details show that an order was paid %s', (_, pagamentos, names) => {
  const { payments } = OrderDetailModel.fromJson({ codPedido: 7, pagamentos })
  render(<OrderPayment payments={payments} total={100} />)
  for (const name of names) expect(screen.getByText(name)).toBeTruthy()
  // Each payment must show one line with its instalments. Without payments, the count must be 0.
  expect(screen.queryAllByText(/X de R\$/)).toHaveLength(payments.length)
})
