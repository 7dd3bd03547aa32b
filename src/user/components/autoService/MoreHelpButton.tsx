/*
 * Leaves the next step to its caller: a tap does nothing but call `onTap`.
 */
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'

export const MoreHelpButton = ({ onTap }: { onTap: () => unknown }) => (
  <ButtonBackgroundColorWidget height={44} onClick={onTap}>
    AINDA PRECISO DE AJUDA
  </ButtonBackgroundColorWidget>
)
