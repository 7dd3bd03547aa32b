import { useNotifier } from '#/core/ChangeNotifier'
import { DialogHost } from '#/routes/DialogHost'
import { PageStack } from '#/routes/PageStack'
import { configurationChanges } from './configurations'

export function MyApp() {
  useNotifier(configurationChanges)
  return (
    <>
      <PageStack />
      <DialogHost />
    </>
  )
}
