/*
 * Renders the purchase-coloured button for remaking an order; the caller supplies the action.
 */
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'

export const FinishOrderRemakeOrderButton = ({ onClick }: { onClick: () => unknown }) => (
  <ButtonBackgroundColorWidget tone="purchase" onClick={onClick}>
    Refazer pedido
  </ButtonBackgroundColorWidget>
)
