import type { ComponentType } from 'react'
import { type AllCheckoutDialogs, allCheckoutDialogs } from '#/checkout/dialogs'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { type CoreDialogs, coreDialogs } from '#/core/dialogs'
import { showError } from '#/core/OurSnackbar'
import { waitForIdleNetwork } from '#/core/repository/http'
import { type OutletDialogs, outletDialogs } from '#/outlet/pages/table'
import { hasNetwork } from '#/platform/network'
import { reloadApp } from '#/platform/reloadApp'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { isNativeApp } from '#/platform/shell'
import { type AllProductDialogs, allProductDialogs } from '#/products/dialogs'
import { type AllUserDialogs, allUserDialogs } from '#/user/dialogs'
import { stack } from './stack'
import type { ParamsArgument, ReturnOf } from './table'

/** Each module lists its dialogs and sheets in a table of this type. `Dialogs` contains their names and parameters. */
export type DialogTable<Dialogs> = {
  [Name in keyof Dialogs]: {
    kind: 'dialog' | 'sheet'
    /** Imports the file that exports the dialog's component. The component has the name of the dialog. */
    load: () => Promise<Record<Name, ComponentType<DialogProps<Dialogs[Name]>>>>
    /** Set it if the customer must choose one of the dialog's buttons: a tap beside it or the back key then does nothing. */
    isLocked?: true
  }
}

/** The props of a dialog's component. It calls `close` with the answer that `openDialog` returns. */
export type DialogProps<Params> = Params & { close: (answer?: ReturnOf<Params>) => void }

export type Dialogs = CoreDialogs & AllProductDialogs & OutletDialogs & AllCheckoutDialogs & AllUserDialogs
export type DialogName = keyof Dialogs

const dialogTable: DialogTable<Dialogs> = {
  ...coreDialogs,
  ...allProductDialogs,
  ...outletDialogs,
  ...allCheckoutDialogs,
  ...allUserDialogs,
}

export interface OpenDialog {
  id: number
  /** The id of the page that opened the dialog. While another page covers that page, the dialog is hidden. */
  page: string | undefined
  component: ComponentType<{ close: (answer?: unknown) => void }>
  params: object
  kind: 'dialog' | 'sheet'
  isLocked: boolean
  close: (answer?: unknown) => void
}

class OpenDialogs extends ChangeNotifier {
  list: OpenDialog[] = []

  setOpenDialogs(list: OpenDialog[]) {
    this.list = list
    this.notifyListeners()
  }
}

export const dialogs = new OpenDialogs()

let lastId = 0

/** The newest call of `openDialog` for each question whose dialog is still loading. */
const newestCalls = new Map<string, symbol>()

/**
 * Opens a dialog over the page on top. Returns its answer, or undefined if it is closed without one or can't be opened. If the
 * same question is asked again while the dialog's code is loading, only the newest call opens it. The others return undefined.
 */
export async function openDialog<Name extends DialogName>(
  name: Name,
  ...[params]: ParamsArgument<Dialogs[Name]>
): Promise<ReturnOf<Dialogs[Name]> | undefined> {
  const { kind, isLocked = false } = dialogTable[name]
  const page = stack.top?.id
  const { title, text } = (params ?? {}) as { title?: string; text?: string }
  const question = JSON.stringify([name, page, title, text])
  const call = Symbol()
  newestCalls.set(question, call)
  const component = await loadComponent(name)
  // After a double tap, only one dialog may open. It must be the newest, because the second tap may have hit another item.
  const isNewest = newestCalls.get(question) === call
  if (!isNewest) return undefined
  newestCalls.delete(question)
  if (!component) {
    await explainMissingAppFiles()
    return undefined
  }
  // the customer has left the page that asked for the dialog
  const hasPageChanged = page !== stack.top?.id
  if (hasPageChanged) return undefined
  return showAndWaitForAnswer({ page, component, params: params ?? {}, kind, isLocked })
}

async function loadComponent(name: DialogName) {
  try {
    // the file of a dialog exports the component under the dialog's name
    const module = (await dialogTable[name].load()) as Record<DialogName, OpenDialog['component']>
    return module[name]
  } catch {
    return undefined // the network or the server has failed
  }
}

function showAndWaitForAnswer<Answer>(dialog: Omit<OpenDialog, 'id' | 'close'>) {
  return new Promise<Answer>(resolve => {
    const id = ++lastId
    const close = (answer?: unknown) => {
      dialogs.setOpenDialogs(dialogs.list.filter(other => other.id !== id))
      resolve(answer as Answer)
    }
    dialogs.setOpenDialogs([...dialogs.list, { ...dialog, id, close }])
  })
}

/** Call it if a part of the app's code can't be loaded. */
export async function explainMissingAppFiles() {
  // If the network works, a new version of the app has replaced the files on the server. The installed app contains its files.
  const isOutdated = !isNativeApp && (await hasNetwork())
  if (isOutdated) showReloadNotice()
  else showError('Sem conexão com internet')
}

function showReloadNotice() {
  // the reload may take long or fail, so `run` shows the notice again after the tap on its button has closed it
  const action = { label: 'Recarregar', run: showReloadNoticeAndReload }
  showError('Não foi possível continuar', { seconds: 8, action })
}

function showReloadNoticeAndReload() {
  showReloadNotice()
  return reloadApp()
}

export function preloadDialogsWhenIdle(...names: DialogName[]) {
  void waitForIdleNetwork().then(() => {
    // a failure needs no handling here, because the code is requested again when the dialog opens
    for (const name of names) runWhenIdle(() => loadComponent(name))
  })
}

function closeDialogsOfClosedPages() {
  for (const dialog of dialogs.list) {
    const isPageOpen = stack.entries.some(({ id }) => id === dialog.page)
    if (!isPageOpen) dialog.close()
  }
}
stack.addListener(closeDialogsOfClosedPages)
