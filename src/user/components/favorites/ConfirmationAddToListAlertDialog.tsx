import { CircleCheck, Plus } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import type { DialogProps } from '#/routes/dialogs'
import styles from './ConfirmationAddToListAlertDialog.module.css'
import { TitledDialog } from './TitledDialog'

export type ConfirmationAddToListAlertDialogParams = {
  title: string
  message: string
  secondaryLabel: string
  /** The dialog stays open unless this calls `close`. */
  onSecondary: (close: () => void) => void
  /** The dialog stays open unless this calls `close`. If the function is missing, there is no button for a new list. */
  onCreateList?: (close: () => void) => void
}

/** Tells the customer that their favourites were changed. Its buttons close it, open the favourites or create a list. */
export const ConfirmationAddToListAlertDialog = (props: DialogProps<ConfirmationAddToListAlertDialogParams>) => {
  const { title, message, secondaryLabel, onSecondary, onCreateList, close } = props
  return (
    <TitledDialog title={title} close={close}>
      <p className={styles.message}>
        <CircleCheck size={40} aria-hidden />
        {message}
      </p>
      {onCreateList && (
        <button type="button" className={styles.create} onClick={() => onCreateList(close)}>
          <Plus size={20} aria-hidden />
          Criar nova lista
        </button>
      )}
      <ButtonBackgroundColorWidget onClick={() => close()}>Continuar Comprando</ButtonBackgroundColorWidget>
      <ButtonOutilneWidget onClick={() => onSecondary(close)}>{secondaryLabel}</ButtonOutilneWidget>
    </TitledDialog>
  )
}
