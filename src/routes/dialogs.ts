import type { ComponentType } from 'react'
import { type AllCheckoutDialogs, allCheckoutDialogs } from '#/checkout/dialogs'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { type CoreDialogs, coreDialogs } from '#/core/dialogs'
import { OurSnackbar } from '#/core/OurSnackbar'
import { waitForIdleNetwork } from '#/core/repository/http'
import { type OutletDialogs, outletDialogs } from '#/outlet/pages/table'
import { hasNetwork } from '#/platform/network'
import { reloadApp } from '#/platform/reloadApp'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { isNativeApp } from '#/platform/shell'
import { type AllProductDialogs, allProductDialogs } from '#/products/dialogs'
import { type AllUserDialogs, allUserDialogs } from '#/user/dialogs'
import { stack } from './stack'
import type { NoParams, ReturnOf } from './table'

/** The dialogs and sheets of one module. `Dialogs` lists their names and parameters as a type. */
export type DialogTable<Dialogs> = {
  [Name in keyof Dialogs]: {
    kind: 'dialog' | 'sheet'
    load: () => Promise<ComponentType<DialogProps<Dialogs[Name]>>>
    /** Only the dialog's own buttons close it: not a tap beside it, the Escape key or the back key. */
    isLocked?: true
  }
}

/** What a dialog's component gets: the parameters, and a function that closes the dialog and returns an answer. */
export type DialogProps<Params> = Params & { close: (answer?: ReturnOf<Params>) => void }

export type Dialogs = CoreDialogs & AllProductDialogs & OutletDialogs & AllCheckoutDialogs & AllUserDialogs
export type DialogName = keyof Dialogs

const table: DialogTable<Dialogs> = {
  ...coreDialogs,
  ...allProductDialogs,
  ...outletDialogs,
  ...allCheckoutDialogs,
  ...allUserDialogs,
}

export interface OpenDialog {
  id: number
  /** The id of the page that it belongs to. The dialog is hidden while another page covers that one, and closes with it. */
  page: string | undefined
  component: ComponentType<{ close: (answer?: unknown) => void }>
  params: object
  kind: 'dialog' | 'sheet'
  isLocked: boolean
  close: (answer?: unknown) => void
}

class OpenDialogs extends ChangeNotifier {
  list: OpenDialog[] = []

  setList(list: OpenDialog[]) {
    this.list = list
    this.notifyListeners()
  }
}

export const dialogs = new OpenDialogs()

/** Shows a notice with a button that reloads the app. */
function showReloadNotice() {
  const reloadAndShowNotice = () => {
    // a tap closes the notice: show it again, in case the reload takes long or fails
    showReloadNotice()
    return reloadApp()
  }
  OurSnackbar.snackBarOf(true, 'Não foi possível continuar', {
    seconds: 8,
    action: { label: 'Recarregar', run: reloadAndShowNotice },
  })
}

let lastId = 0

type DialogParameters<Name extends DialogName> = NoParams extends Dialogs[Name]
  ? [params?: Dialogs[Name]]
  : [params: Dialogs[Name]]

/** Opens a dialog over the page on top. Returns its answer, or undefined if it is closed without one or can't be opened. */
export async function openDialog<Name extends DialogName>(
  name: Name,
  ...[params]: DialogParameters<Name>
): Promise<ReturnOf<Dialogs[Name]> | undefined> {
  const { kind, load, isLocked = false } = table[name]
  const page = stack.top?.id
  const component = (await load().catch(() => undefined)) as OpenDialog['component'] | undefined
  if (!component) {
    // the network works but the code is missing: a new version of the app has replaced the files on the server
    const isOutdated = !isNativeApp && (await hasNetwork())
    if (isOutdated) showReloadNotice()
    else OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
    return
  }
  const hasPageChanged = page !== stack.top?.id
  if (hasPageChanged) return
  return new Promise(resolve => {
    const id = ++lastId
    const close = (answer?: unknown) => {
      dialogs.setList(dialogs.list.filter(dialog => dialog.id !== id))
      resolve(answer as ReturnOf<Dialogs[Name]>)
    }
    dialogs.setList([...dialogs.list, { id, page, component, params: params ?? {}, kind, isLocked, close }])
  })
}

/** Loads the code of dialogs that will probably open next, when nothing else happens. `preloadPagesWhenIdle` does so for pages. */
export function preloadDialogsWhenIdle(...names: DialogName[]) {
  void waitForIdleNetwork().then(() => {
    for (const name of names) runWhenIdle(() => table[name].load().catch(() => undefined))
  })
}

stack.addListener(() => {
  for (const dialog of dialogs.list) {
    const isPageOpen = stack.entries.some(({ id }) => id === dialog.page)
    if (!isPageOpen) dialog.close()
  }
})
