/*
 * Renders the stack of pages, followed by the dialogs' host.
 */
import { DialogHost } from '#/routes/DialogHost'
import { PageStack } from '#/routes/PageStack'

export const MyApp = () => (
  <>
    <PageStack />
    <DialogHost />
  </>
)
