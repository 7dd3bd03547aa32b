import type { ComponentType } from 'react'
import { type AllCheckoutDialogs, allCheckoutDialogs } from '#/checkout/dialogs'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { type CoreDialogs, coreDialogs } from '#/core/dialogs'
import { OurSnackbar } from '#/core/OurSnackbar'
import { whenLineIsFree } from '#/core/repository/http'
import { type OutletDialogs, outletDialogs } from '#/outlet/pages/table'
import { loadAnew } from '#/platform/loadAnew'
import { hasNetwork } from '#/platform/network'
import { isInShell } from '#/platform/shell'
import { whenIdle } from '#/platform/whenIdle'
import { type AllProductDialogs, allProductDialogs } from '#/products/dialogs'
import { type AllUserDialogs, allUserDialogs } from '#/user/dialogs'
import { stack } from './stack'
import type { AnswerOf, Nothing } from './table'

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
export type DialogProps<Params> = Params & { close: (answer?: AnswerOf<Params>) => void }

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
    return loadAnew()
  }
  OurSnackbar.snackBarOf(true, 'Não foi possível continuar', { seconds: 8, action: { label: 'Recarregar', run } })
}

let lastId = 0

type Opening<Name extends DialogName> = Nothing extends Dialogs[Name] ? [params?: Dialogs[Name]] : [params: Dialogs[Name]]

/** Opens a dialog over the page on top. Resolves with its answer, or undefined when it was closed without one. */
export async function open<Name extends DialogName>(
  name: Name,
  ...[params]: Opening<Name>
): Promise<AnswerOf<Dialogs[Name]> | undefined> {
  const { kind, load, isLocked = false } = table[name]
  const page = stack.top?.id
  const component = (await load().catch(() => undefined)) as OpenDialog['component'] | undefined
  if (!component) {
    // after a new version its old file is gone from the server
    const isOutdated = !isInShell && (await hasNetwork())
    if (isOutdated) offerReload()
    else OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
    return
  }
  if (page !== stack.top?.id) return
  return new Promise(resolve => {
    const id = ++lastId
    const close = (answer?: unknown) => {
      dialogs.set(dialogs.list.filter(dialog => dialog.id !== id))
      resolve(answer as AnswerOf<Dialogs[Name]>)
    }
    dialogs.set([...dialogs.list, { id, page, component, params: params ?? {}, kind, isLocked, close }])
  })
}

/** Fetches likely dialogs as `preloadWhenIdle` does pages. */
export function preloadDialogs(...names: DialogName[]) {
  void whenLineIsFree().then(() => {
    for (const name of names) whenIdle(() => table[name].load().catch(() => undefined))
  })
}

stack.addListener(() => {
  for (const dialog of dialogs.list) if (!stack.entries.some(({ id }) => id === dialog.page)) dialog.close()
})
