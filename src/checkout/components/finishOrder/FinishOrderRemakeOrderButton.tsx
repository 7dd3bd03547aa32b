import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'

type Props = { onClick: () => unknown; isRed?: boolean }

export const FinishOrderRemakeOrderButton = ({ onClick, isRed = false }: Props) => (
  <ButtonBackgroundColorWidget background={`var(--${isRed ? 'danger' : 'success'})`} onClick={onClick}>
    Refazer pedido
  </ButtonBackgroundColorWidget>
)
