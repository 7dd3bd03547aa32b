import { PenLine, Store } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'

/** Shown if the chosen store no longer has all products. The customer must then choose another delivery. */
export const WithdrawalModal = ({ quantity, close }: DialogProps<{ quantity: number } & Returns<true>>) => (
  <DialogContent icon={<Store size={40} />} title="Retirada indisponível">
    <p>
      {quantity < 2
        ? 'Infelizmente, o produto selecionado não está mais disponível para retirada. Por favor, escolha outra forma de entrega.'
        : 'Infelizmente, alguns dos produtos que você selecionou não estão mais disponíveis para retirada. Por favor, escolha outra forma de entrega.'}
    </p>
    <ButtonBackgroundColorWidget tone="purchase" onClick={() => close(true)}>
      <PenLine size={18} aria-hidden />
      <span>Alterar forma de entrega</span>
    </ButtonBackgroundColorWidget>
  </DialogContent>
)
