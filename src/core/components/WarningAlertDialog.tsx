/*
 * Shows a warning icon, a title and one button that closes the dialog without a result.
 */
import { TriangleAlert } from 'lucide-react'
import type { DialogProps } from '#/routes/dialogs'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import { DialogContent } from './DialogContent'

export type WarningAlertDialogParams = {
  title: string
  buttonText: string
  /** In pixels. By default, the button is as wide as the dialog. */
  buttonWidth?: number
}

/**
 * The arrow function around `close` keeps a click event from being passed on as the dialog's
 * result.
 */
export function WarningAlertDialog({ title, buttonText, buttonWidth, close }: DialogProps<WarningAlertDialogParams>) {
  return (
    <DialogContent icon={<TriangleAlert size={40} />} title={title}>
      <ButtonBackgroundColorWidget width={buttonWidth} onClick={() => close()}>
        {buttonText}
      </ButtonBackgroundColorWidget>
    </DialogContent>
  )
}
