/*
 * Shows the phone number and e-mail for a ticket, and lets the customer edit either, accept both
 * or give the ticket up. Editing happens on pages of their own, which get the same `controller`.
 * Nothing is stored here.
 */
import { Pencil } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { getDisplayedContact } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { closeAllAndOpenOrders } from '#/user/controllers/serviceTicket/leaveTicketSteps'
import styles from './ContactConfirmation.module.css'

type Props = {
  controller: AutoServiceController
  user: UserModel
  /**
   * Isn't handed the phone number or e-mail shown here.
   */
  onConfirm: () => unknown
}

/** Asks the customer to confirm or change the phone number and e-mail for a ticket. */
export function ContactConfirmation({ controller, user, onConfirm }: Props) {
  // Worked out anew on each render. This component doesn't subscribe to `controller`, so a changed
  // contact shows once the parent renders again.
  const { phone, email } = getDisplayedContact(user, controller.contact)
  return (
    <div className={styles.contact}>
      <ContactLine label="Telefone" value={phone} onEdit={() => push('PhoneFormPage', { controller })} />
      <ContactLine label="E-mail" value={email} onEdit={() => push('EmailFormPage', { controller })} />
      <ButtonBackgroundColorWidget onClick={onConfirm}>Confirmar meus dados</ButtonBackgroundColorWidget>
      <ButtonOutilneWidget onClick={closeAllAndOpenOrders}>Desistir do ticket</ButtonOutilneWidget>
    </div>
  )
}

/**
 * The label also names the button for screen readers: "E-mail" gives "Editar e-mail", which tells
 * the two "Editar" buttons apart.
 */
const ContactLine = ({ label, value, onEdit }: { label: string; value: string; onEdit: () => unknown }) => (
  <div className={styles.line}>
    <p>
      <small>{label}*</small>
      {value || 'Não informado'}
    </p>
    <button type="button" aria-label={`Editar ${label.toLowerCase()}`} onClick={() => void onEdit()}>
      <Pencil size={18} aria-hidden />
      Editar
    </button>
  </div>
)
