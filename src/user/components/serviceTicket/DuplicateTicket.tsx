/*
 * Points the customer to the ticket that already covers the request: a tap on its number opens it,
 * while "FECHAR" only closes the dialog.
 */
import { TriangleAlert } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'
import { openTicket } from '#/user/controllers/tickets/openTicket'
import styles from './DuplicateTicket.module.css'

/**
 * Both values describe the existing ticket and go to `openTicket`, but only `ticketNumber` is
 * shown. The dialog declares no `Returns`, so its opener gets no answer.
 */
type Props = DialogProps<{ id: string; ticketNumber: string }>

/** Tells the customer that there is already a ticket for the same request, and links to it. */
export const DuplicateTicket = ({ id, ticketNumber, close }: Props) => (
  <DialogContent icon={<TriangleAlert size={56} className={styles.icon} />} title="Ticket duplicado detectado!">
    <p>Identificamos uma solicitação semelhante já registrada anteriormente.</p>
    <p>
      Fique tranquilo, iremos encaminhar a solução através do ticket existente{' '}
      <button type="button" className={styles.ticket} onClick={() => void openTicket(id, ticketNumber)}>
        #{ticketNumber}.
      </button>
    </p>
    <ButtonBackgroundColorWidget onClick={() => close()}>FECHAR</ButtonBackgroundColorWidget>
  </DialogContent>
)
