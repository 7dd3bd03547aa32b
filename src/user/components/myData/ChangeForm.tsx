import { type ReactNode, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { Form } from '#/core/components/Form'
import { OurSnackbar } from '#/core/OurSnackbar'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'

/** What became of a change, and the words for the customer. */
export type ChangeOutcome = { isDone: boolean; message: string }

type Props = {
  submitLabel: string
  /** Gives nothing where a field says what is wrong. */
  onSubmit: () => Promise<ChangeOutcome | undefined>
  /** Follows a change once the customer has read that it was made, even if they left the page. By default the page closes. */
  onDone?: () => unknown
  children: ReactNode
}

/** Milliseconds to read that the change was made. */
const readingTime = 3000

/** A form that changes something of the customer's account. */
export function ChangeForm({ submitLabel, onSubmit, onDone, children }: Props) {
  const page = usePageId()
  const [isDone, setDone] = useState(false)

  async function send() {
    const { code } = scope.userController
    const outcome = await onSubmit()
    // whoever has come since has changed nothing
    if (!outcome || scope.userController.code !== code) return
    OurSnackbar.snackBarOf(!outcome.isDone, outcome.message)
    if (!outcome.isDone) return
    setDone(true)
    setTimeout(onDone ?? (() => page && closePage(page)), readingTime)
  }

  return (
    <Form submitLabel={submitLabel} veil="Aguarde..." onSubmit={send} isDisabled={isDone}>
      {children}
    </Form>
  )
}
