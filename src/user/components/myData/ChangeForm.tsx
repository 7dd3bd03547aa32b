import { type ReactNode, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { Form } from '#/core/components/Form'
import { OurSnackbar } from '#/core/OurSnackbar'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'

export type ChangeOutcome = { isDone: boolean; message: string }

type Props = {
  submitLabel: string
  /** Sends the change. Returns undefined if a field already shows what is wrong: then no notice appears. */
  onSubmit: () => Promise<ChangeOutcome | undefined>
  /** Runs after a successful change and `readingTime`, even if the customer has left the page. By default, it closes the page. */
  onDone?: () => unknown
  children: ReactNode
}

const readingTime = 3000

/** A form for a change of the customer's account. A notice tells whether the change was made. */
export function ChangeForm({ submitLabel, onSubmit, onDone, children }: Props) {
  const page = usePageId()
  const [isDone, setDone] = useState(false)
  const closeForm = () => page && closePage(page)

  async function sendChangeAndClose() {
    const { code } = scope.userController
    const outcome = await onSubmit()
    // if somebody else has signed in meanwhile, the notice isn't for them
    if (!outcome || scope.userController.code !== code) return
    OurSnackbar.snackBarOf(!outcome.isDone, outcome.message)
    if (!outcome.isDone) return
    setDone(true)
    setTimeout(onDone ?? closeForm, readingTime)
  }

  return (
    <Form submitLabel={submitLabel} veilText="Aguarde..." onSubmit={sendChangeAndClose} isDisabled={isDone}>
      {children}
    </Form>
  )
}
