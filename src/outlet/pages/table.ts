/*
 * Registers the outlet's page, imported on demand; `link` supplies `isTab: false`, which gives a
 * back button and no menu.
 */
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable } from '#/routes/table'

export type OutletPages = {
  OutletPage: { isTab: boolean }
}

export const outletPages: PageTable<OutletPages> = {
  OutletPage: {
    title: 'Outlet',
    address: '/outlet',
    load: () => import('./OutletPage'),
    link: { isTab: false },
  },
}

export type OutletDialogs = NoParams

export const outletDialogs: DialogTable<OutletDialogs> = {}
