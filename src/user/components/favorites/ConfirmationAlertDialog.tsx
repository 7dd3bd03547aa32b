/*
 * Shows a success icon, the caller's title and a single button, which calls `close` without an
 * argument, so the click event isn't passed on as an answer.
 */
import { CircleCheck } from 'lucide-react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'

export const ConfirmationAlertDialog = ({ title, close }: DialogProps<{ title: string }>) => (
  <DialogContent icon={<CircleCheck size={40} color="var(--success)" />} title={title}>
    <ButtonOutilneWidget width="auto" onClick={() => close()}>
      Fechar
    </ButtonOutilneWidget>
  </DialogContent>
)
