import { TriangleAlert } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'

/** Tells the customer that they can't buy so many units. Returns true if they accept the highest possible quantity. */
export const QuantityLimitDialog = ({ close }: DialogProps<Returns<true>>) => (
  <DialogContent icon={<TriangleAlert size={40} />} title="Limite do produto excedido">
    <ButtonBackgroundColorWidget height={50} tone="purchase" onClick={() => close(true)}>
      Ok
    </ButtonBackgroundColorWidget>
  </DialogContent>
)
