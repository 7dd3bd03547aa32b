/*
 * Takes a new phone number through a masked field and puts it into the confirmed contact of the
 * shared controller, then closes the page. The text stays in local state with its mask, so both
 * the validator and the submit handler reduce it to digits first.
 */
import { useState } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { Panel } from '#/core/components/Panel'
import { validatePhone } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import { formatPhone, getFieldMask, masks } from '#/core/utils/masks'
import { pop } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { addToConfirmedContact, currentPhone, hiddenPhone } from '#/user/controllers/serviceTicket/ConfirmedContact'
import type { ServiceTicketPages } from './table'

type Props = ServiceTicketPages['PhoneFormPage']

/** Asks for a new phone number. The change is sent only when the ticket is created. */
export const PhoneFormPage = ({ controller }: Props) => (
  <RequireSignIn title="Alterar Telefone" subject="os dados da conta">
    {user => (
      <main className="cards">
        <Panel>
          <Fields controller={controller} user={user} />
        </Panel>
      </main>
    )}
  </RequireSignIn>
)

function Fields({ controller, user }: Props & { user: UserModel }) {
  const [phone, setPhone] = useState('')

  // The comparison comes before the format check, so that retyping the current number gets its own
  // message. An empty field passes the comparison and is left to `validatePhone`. Null means that
  // there is no error.
  function getNewPhoneError(text: string) {
    // "(11) 98765-4321" becomes "11987654321". The comparison below therefore needs bare digits
    // from `currentPhone` too.
    const digits = text.replace(/\D/g, '')
    const isCurrentPhone = !!digits && digits === currentPhone(user) // a customer without a phone has the number ""
    if (isCurrentPhone) return 'O novo número não pode ser igual ao número atual.'
    const isValid = validatePhone(digits)
    return isValid ? null : 'Telefone inválido'
  }

  function confirmPhoneAndClose() {
    const digits = phone.replace(/\D/g, '')
    // Formatting again from the digits gives the stored number the form of `formatPhone`, whatever
    // the field contained besides digits.
    addToConfirmedContact(controller, { phone: formatPhone(digits) })
    // Nothing is awaited in this handler, so the top page can be closed without an id, unlike in
    // the e-mail form.
    pop()
  }

  return (
    <Form submitLabel="Confirmar alteração" onSubmit={confirmPhoneAndClose}>
      <DefaultTextFormFild label="Telefone Atual *" disabled value={hiddenPhone(user)} onChange={() => undefined} />
      <DefaultTextFormFild
        label="Novo número de Telefone *"
        name="phone"
        autoComplete="tel-national"
        autoFocus
        inputMode="tel"
        enterKeyHint="done"
        mask={getFieldMask(masks.phone)}
        value={phone}
        onChange={setPhone}
        validator={getNewPhoneError}
      />
    </Form>
  )
}
