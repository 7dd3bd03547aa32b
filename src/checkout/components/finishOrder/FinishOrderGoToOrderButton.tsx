import { ReceiptText } from 'lucide-react'
import { goToOrder } from '#/checkout/controllers/finishOrder/openAfterPurchase'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'

/** Leads to the order in the customer's list, which tells all that becomes of it. */
export const FinishOrderGoToOrderButton = ({ orderId }: { orderId: string }) => (
  <ButtonOutilneWidget onClick={() => goToOrder(orderId)}>
    <ReceiptText size={20} aria-hidden />
    Detalhes do pedido
  </ButtonOutilneWidget>
)
