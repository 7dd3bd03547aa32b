import type { ComponentType } from 'react'
import { type AllCheckoutDialogs, allCheckoutDialogs } from '#/checkout/dialogs'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { type CoreDialogs, coreDialogs } from '#/core/dialogs'
import { OurSnackbar } from '#/core/OurSnackbar'
import { whenNetworkIdle } from '#/core/repository/http'
import { type OutletDialogs, outletDialogs } from '#/outlet/pages/table'
import { hasNetwork } from '#/platform/network'
import { reloadApp } from '#/platform/reloadApp'
import { isNativeApp } from '#/platform/shell'
import { whenIdle } from '#/platform/whenIdle'
import { type AllProductDialogs, allProductDialogs } from '#/products/dialogs'
import { type AllUserDialogs, allUserDialogs } from '#/user/dialogs'
import { stack } from './stack'
import type { NoParams, ReturnOf } from './table'

/** A room's part of the table of dialogs and sheets. */
export type DialogTable<Dialogs> = {
  [Name in keyof Dialogs]: {
    kind: 'dialog' | 'sheet'
    load: () => Promise<ComponentType<DialogProps<Dialogs[Name]>>>
    /** Only its own buttons close it: no tap outside, no Escape, no way back. */
    isLocked?: true
  }
}

/** A dialog's component gets its parameters, and `close` for its answer. */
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
  /** The page it belongs to: it waits while another page covers that one, and goes with it. */
  page: string | undefined
  component: ComponentType<{ close: (answer?: unknown) => void }>
  params: object
  kind: 'dialog' | 'sheet'
  isLocked: boolean
  close: (answer?: unknown) => void
}

class OpenDialogs extends ChangeNotifier {
  list: OpenDialog[] = []

  set(list: OpenDialog[]) {
    this.list = list
    this.notifyListeners()
  }
}

export const dialogs = new OpenDialogs()

/** Stays while the app is asked for, and when that brings nothing. */
function offerReload() {
  const run = () => {
    offerReload()
    return reloadApp()
  }
  OurSnackbar.snackBarOf(true, 'Não foi possível continuar', { seconds: 8, action: { label: 'Recarregar', run } })
}

let lastId = 0

type DialogParameters<Name extends DialogName> = NoParams extends Dialogs[Name]
  ? [params?: Dialogs[Name]]
  : [params: Dialogs[Name]]

/** Opens a dialog over the page on top. Resolves with its answer, or undefined when it was closed without one. */
export async function open<Name extends DialogName>(
  name: Name,
  ...[params]: DialogParameters<Name>
): Promise<ReturnOf<Dialogs[Name]> | undefined> {
  const { kind, load, isLocked = false } = table[name]
  const page = stack.top?.id
  const component = (await load().catch(() => undefined)) as OpenDialog['component'] | undefined
  if (!component) {
    // after a new version its old file is gone from the server
    const isOutdated = !isNativeApp && (await hasNetwork())
    if (isOutdated) offerReload()
    else OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
    return
  }
  if (page !== stack.top?.id) return
  return new Promise(resolve => {
    const id = ++lastId
    const close = (answer?: unknown) => {
      dialogs.set(dialogs.list.filter(dialog => dialog.id !== id))
      resolve(answer as ReturnOf<Dialogs[Name]>)
    }
    dialogs.set([...dialogs.list, { id, page, component, params: params ?? {}, kind, isLocked, close }])
  })
}

/** Fetches likely dialogs as `preloadWhenIdle` does pages. */
export function preloadDialogs(...names: DialogName[]) {
  void whenNetworkIdle().then(() => {
    for (const name of names) whenIdle(() => table[name].load().catch(() => undefined))
  })
}

stack.addListener(() => {
  for (const dialog of dialogs.list) if (!stack.entries.some(({ id }) => id === dialog.page)) dialog.close()
})
