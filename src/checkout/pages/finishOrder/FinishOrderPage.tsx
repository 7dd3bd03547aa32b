import { useEffect } from 'react'
import { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { goToCart, goToOrder } from '#/checkout/controllers/finishOrder/openAfterPurchase'
import type { PaymentMessages } from '#/checkout/controllers/finishOrder/PaymentMessages'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { useController } from '#/core/ChangeNotifier'
import { preloadPagesWhenIdle } from '#/routes/stack'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { ConfirmingOrderPage } from './ConfirmingOrderPage'
import { FinishOrderCreditCardPage } from './FinishOrderCreditCardPage'
import { FinishOrderGenericPage } from './FinishOrderGenericPage'
import { FinishOrderPixPage } from './FinishOrderPixPage'
import type { FinishOrderPages } from './table'

/** Shows the result of an order. After a reload, `order` is missing: the order list opens, or the cart if `orderId` is empty. */
export const FinishOrderPage = ({ orderId, order, paymentMessages }: FinishOrderPages['FinishOrderPage']) =>
  order ? <Result order={order} paymentMessages={paymentMessages} /> : <RedirectToOrderOrCart orderId={orderId} />

function Result({ order, paymentMessages }: { order: FinishOrderModel; paymentMessages?: PaymentMessages }) {
  const controller = useController(() => new FinishOrderController(order, paymentMessages))
  useOnReturnToApp(controller.refreshPixStatus)
  useEffect(() => preloadPagesWhenIdle('OrdersPage'), [])
  if (order.returnOrder === 'confirmando') return <ConfirmingOrderPage order={order} />
  const isPlaced = order.returnOrder === 'sucesso'
  if (isPlaced && order.payment === 'C') return <FinishOrderCreditCardPage controller={controller} />
  if (isPlaced && order.payment === 'PX') return <FinishOrderPixPage controller={controller} />
  return <FinishOrderGenericPage controller={controller} />
}

/**
 * Opens the order list, where the customer can pay, or the cart if `orderId` is empty. Needed if the order's data is gone,
 * because the phone has closed the app, for example while the customer was paying in their bank's app.
 */
function RedirectToOrderOrCart({ orderId }: { orderId: string }) {
  useEffect(() => {
    if (orderId) goToOrder(orderId)
    else goToCart() // the order was refused or isn't confirmed yet, and the cart page shows which of the two
  }, [orderId])
  return null
}
