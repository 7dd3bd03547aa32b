import { useNotifier } from '#/core/ChangeNotifier'
import { SnackbarHost } from '#/core/components/OurSnackbar'
import { DialogHost } from '#/routes/DialogHost'
import { PageStack } from '#/routes/PageStack'
import { scope } from './scope'

export function MyApp() {
  // it speaks up after every change of the configurations, which any page may have read
  useNotifier(scope.themeModel)
  return (
    <>
      <PageStack />
      <DialogHost />
      <SnackbarHost />
    </>
  )
}
