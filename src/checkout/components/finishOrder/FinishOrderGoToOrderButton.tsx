/*
 * Renders the button that opens the details of the order with the given id, shared by the product
 * and credit card panels.
 */
import { ReceiptText } from 'lucide-react'
import { goToOrder } from '#/checkout/controllers/finishOrder/openAfterPurchase'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'

export const FinishOrderGoToOrderButton = ({ orderId }: { orderId: string }) => (
  <ButtonOutilneWidget onClick={() => goToOrder(orderId)}>
    <ReceiptText size={20} aria-hidden />
    Detalhes do pedido
  </ButtonOutilneWidget>
)
