import { SnackbarHost } from '#/core/components/OurSnackbar'
import { DialogHost } from '#/routes/DialogHost'
import { PageStack } from '#/routes/PageStack'

export function MyApp() {
  return (
    <>
      <PageStack />
      <DialogHost />
      <SnackbarHost />
    </>
  )
}
