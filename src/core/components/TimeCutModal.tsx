import { ClockAlert } from 'lucide-react'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import { DialogContent } from './DialogContent'

/** Says that the hour for express delivery has passed; answers true when the purchase goes on. */
export function TimeCutModal({ close }: DialogProps<Returns<true>>) {
  return (
    <DialogContent icon={<ClockAlert size={40} />} title="ATENÇÃO:">
      <p>A previsão de entrega mudou: o horário limite para a entrega expressa de hoje já passou.</p>
      <ButtonBackgroundColorWidget tone="purchase" onClick={() => close(true)}>
        Atualizar e retomar minha compra
      </ButtonBackgroundColorWidget>
    </DialogContent>
  )
}
