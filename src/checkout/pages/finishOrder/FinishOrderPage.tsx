import { useEffect } from 'react'
import { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { goToCart, goToOrder } from '#/checkout/controllers/finishOrder/openAfterPurchase'
import type { PaymentMessages } from '#/checkout/controllers/finishOrder/PaymentMessages'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { useController } from '#/core/ChangeNotifier'
import { preloadWhenIdle } from '#/routes/stack'
import { useForeground } from '#/routes/useForeground'
import { ConfirmingOrderPage } from './ConfirmingOrderPage'
import { FinishOrderCreditCardPage } from './FinishOrderCreditCardPage'
import { FinishOrderGenericPage } from './FinishOrderGenericPage'
import { FinishOrderPixPage } from './FinishOrderPixPage'
import type { FinishOrderPages } from './table'

/** What became of an order. Only a page that was opened by the purchase knows it. */
export const FinishOrderPage = ({ orderId, order, paymentMessages }: FinishOrderPages['FinishOrderPage']) =>
  order ? <Result order={order} paymentMessages={paymentMessages} /> : <OpenOrderInList orderId={orderId} />

function Result({ order, paymentMessages }: { order: FinishOrderModel; paymentMessages?: PaymentMessages }) {
  const controller = useController(() => new FinishOrderController(order, paymentMessages))
  useForeground(controller.refreshPixStatus)
  useEffect(() => preloadWhenIdle('OrdersPage'), [])
  if (order.returnOrder === 'confirmando') return <ConfirmingOrderPage order={order} />
  if (order.returnOrder === 'sucesso' && order.payment === 'C') return <FinishOrderCreditCardPage controller={controller} />
  if (order.returnOrder === 'sucesso' && order.payment === 'PX') return <FinishOrderPixPage controller={controller} />
  return <FinishOrderGenericPage controller={controller} />
}

/** The phone dropped the page while the customer was in their bank's app: the order's list knows how to pay it. */
function OpenOrderInList({ orderId }: { orderId: string }) {
  useEffect(() => {
    if (orderId) goToOrder(orderId)
    else goToCart()
  }, [orderId])
  return null
}
