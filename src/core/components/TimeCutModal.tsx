import { ClockAlert } from 'lucide-react'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import { DialogContent } from './DialogContent'

/** Tells the customer that it is too late for the express delivery of today. The answer is true if they continue the purchase. */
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
