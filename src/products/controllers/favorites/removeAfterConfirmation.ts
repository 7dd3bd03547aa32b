import { openDialog } from '#/routes/dialogs'

/**
 * Asks the customer whether they really want to remove something. The dialog stays open while `remove` runs. Returns what `remove`
 * returns, or undefined if the customer cancels.
 */
export async function removeAfterConfirmation(confirmLabel: string, remove: () => Promise<boolean>) {
  /** Stays undefined if the customer cancels. */
  let isRemoved: boolean | undefined
  await openDialog('AppAlertDialog', {
    title: 'Tem certeza que deseja remover?',
    confirmLabel,
    onConfirm: async () => {
      isRemoved = await remove()
    },
  })
  return isRemoved
}
