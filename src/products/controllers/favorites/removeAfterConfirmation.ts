import { openDialog } from '#/routes/dialogs'

/** Asks the customer first. The dialog stays open while `remove` runs. Returns undefined if the customer cancels. */
export async function removeAfterConfirmation(confirmLabel: string, remove: () => Promise<boolean>) {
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
