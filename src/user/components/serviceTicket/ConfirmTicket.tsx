/*
 * Asks for a last confirmation before a ticket is made, but makes none itself. The answer goes
 * through `close` to whoever opened the dialog: `true` for "Sim", `false` for "Cancelar". Creating
 * the ticket is left to that caller.
 */
import { CircleAlert } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import styles from './ConfirmTicket.module.css'

export const ConfirmTicket = ({ close }: DialogProps<Returns<boolean>>) => (
  <DialogContent icon={<CircleAlert size={56} className={styles.icon} />} title="Criar Ticket">
    <p>Confirma a criação do ticket?</p>
    <div className={styles.buttons}>
      <ButtonOutilneWidget onClick={() => close(false)}>Cancelar</ButtonOutilneWidget>
      <ButtonBackgroundColorWidget onClick={() => close(true)}>Sim</ButtonBackgroundColorWidget>
    </div>
  </DialogContent>
)
