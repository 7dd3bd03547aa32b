import { openDialog } from '#/routes/dialogs'

type RemovalOutcome = 'removed' | 'failed' | 'cancelled'

/** Asks the customer first. The dialog stays open while `remove` runs. */
export async function removeAfterConfirmation(confirmLabel: string, remove: () => Promise<boolean>): Promise<RemovalOutcome> {
  let outcome: RemovalOutcome = 'cancelled'
  await openDialog('AppAlertDialog', {
    title: 'Tem certeza que deseja remover?',
    confirmLabel,
    onConfirm: async () => {
      const isRemoved = await remove()
      outcome = isRemoved ? 'removed' : 'failed'
    },
  })
  return outcome
}
