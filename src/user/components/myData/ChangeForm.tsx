import { type ReactNode, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { Form } from '#/core/components/Form'
import { showError, showInfo } from '#/core/OurSnackbar'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'

/** The form shows `message` as a notice. With 'errorInField', it shows none, because a field already says what is wrong. */
export type ChangeOutcome = { isDone: boolean; message: string } | 'errorInField'

type Props = {
  submitLabel: string
  onSubmit: () => Promise<ChangeOutcome>
  /**
   * Runs 3 s after a successful change, even if the customer has left the page. After a new password, for example, it signs the
   * customer out. By default, it closes the page if that is still open.
   */
  onDone?: () => unknown
  children: ReactNode
}

/** Milliseconds in which the customer can read the notice before the page closes. */
const readingTime = 3000

/** A form that changes the customer's account. A notice tells whether that worked. */
export function ChangeForm({ submitLabel, onSubmit, onDone, children }: Props) {
  const page = usePageId()
  const [isDone, setDone] = useState(false)
  const finish = onDone ?? (() => closePage(page))

  async function sendChangeAndClose() {
    const { code: sender } = scope.userController
    const outcome = await onSubmit()
    if (outcome === 'errorInField') return // a field already says what is wrong
    const isSameCustomer = scope.userController.code === sender
    if (!isSameCustomer) return // the result isn't for somebody who has signed in while the request ran
    if (!outcome.isDone) return showError(outcome.message)
    showInfo(outcome.message)
    setDone(true)
    setTimeout(finish, readingTime)
  }

  return (
    <Form submitLabel={submitLabel} veilText="Aguarde..." onSubmit={sendChangeAndClose} isDisabled={isDone}>
      {children}
    </Form>
  )
}
