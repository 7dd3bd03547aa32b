import { CircleAlert } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'
import type { Gives } from '#/routes/table'
import styles from './ConfirmTicket.module.css'

export const ConfirmTicket = ({ close }: DialogProps<Gives<boolean>>) => (
  <DialogContent icon={<CircleAlert size={56} className={styles.icon} />} title="Criar Ticket">
    <p>Confirma a criação do ticket?</p>
    <div className={styles.buttons}>
      <ButtonBackgroundColorWidget background="#6b6b6b" onClick={() => close(false)}>
        Cancelar
      </ButtonBackgroundColorWidget>
      <ButtonBackgroundColorWidget background="var(--success)" onClick={() => close(true)}>
        Sim
      </ButtonBackgroundColorWidget>
    </div>
  </DialogContent>
)
