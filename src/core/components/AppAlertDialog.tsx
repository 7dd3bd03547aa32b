import { Info } from 'lucide-react'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from './ButtonOutilneWidget'
import { DialogContent } from './DialogContent'

export type AppAlertDialogParams = Returns<boolean> & {
  title: string
  /**
   * Names the item that the question is about. If the list behind the dialog moved just before the customer tapped an item, they
   * notice here that they have hit the wrong one.
   */
  text?: string
  confirmLabel: string
  /** Runs after a tap on the confirm button. The dialog stays open until it is done. */
  onConfirm?: () => unknown
}

/** Asks the customer to confirm something. Calls `close(true)` if they do. */
export function AppAlertDialog({ title, text, confirmLabel, onConfirm, close }: DialogProps<AppAlertDialogParams>) {
  return (
    <DialogContent icon={<Info size={40} />} title={title}>
      {text && <p>{text}</p>}
      <ButtonBackgroundColorWidget
        onClick={async () => {
          await onConfirm?.()
          close(true)
        }}
      >
        {confirmLabel}
      </ButtonBackgroundColorWidget>
      <ButtonOutilneWidget borderWidth={0} onClick={() => close(false)}>
        Cancelar
      </ButtonOutilneWidget>
    </DialogContent>
  )
}
