import { openDialog } from '#/routes/dialogs'

type RemovalOutcome = 'removed' | 'failed' | 'cancelled'

export async function removeAfterConfirmation(confirmLabel: string, remove: () => Promise<boolean>): Promise<RemovalOutcome> {
  let outcome: RemovalOutcome = 'cancelled'
  // the dialog stays open while `onConfirm` runs, so `outcome` is set before it closes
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
