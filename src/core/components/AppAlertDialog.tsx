import { Info } from 'lucide-react'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from './ButtonOutilneWidget'
import { DialogContent } from './DialogContent'

export type AppAlertDialogParams = Returns<boolean> & {
  title: string
  /** Which one, where there are several: a list may have changed under the finger. */
  text?: string
  confirmLabel: string
  /** Work that the dialog waits for before it closes. */
  onConfirm?: () => unknown
}

/** Asks before something is done: answers true for yes. */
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
