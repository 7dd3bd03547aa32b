import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderPayment } from './OrderPayment'

afterEach(cleanup)

const pix = { type: 'PX', nomeExibicaoFormaPagamento: 'Pix', installmentQuantity: 1, installmentValue: '30.00' }
const card = { type: 'CC', nomeExibicaoFormaPagamento: 'Visa final 1111', installmentQuantity: 2, installmentValue: '35.00' }

test.each([
  ['by PIX and card', [pix, card], ['PIX', 'Visa final 1111']],
  ['in one way, told without a list', pix, ['PIX']],
  ['in no way that is told', undefined, ['O PEDIDO FOI FEITO MANUAL']],
])('an order paid %s says so', (_, pagamentos, names) => {
  const { payments } = OrderDetailModel.fromJson({ codPedido: 7, pagamentos })
  render(<OrderPayment payments={payments} total={100} />)
  for (const name of names) expect(screen.getByText(name)).toBeTruthy()
  expect(screen.queryAllByText(/X de R\$/)).toHaveLength(payments.length)
})
