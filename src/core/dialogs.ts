/*
 * Ties the name of each core dialog to its parameters and to the way it opens. `CoreDialogs` holds
 * the types and `coreDialogs` the entries used at run time, under the same names. The imports at
 * the top are only types, so the components' code comes through `import()` when an entry's `load`
 * is called.
 */
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, Returns } from '#/routes/table'
import type { AppAlertDialogParams } from './components/AppAlertDialog'
import type { UploadSheetParams } from './components/attachments/UploadSheet'
import type { WarningAlertDialogParams } from './components/WarningAlertDialog'

export type CoreDialogs = {
  AppAlertDialog: AppAlertDialogParams
  AppAlertExceptionFreeShip: NoParams
  WarningAlertDialog: WarningAlertDialogParams
  showModalOptionUpload: UploadSheetParams
  timeCutModal: Returns<true>
}

export const coreDialogs: DialogTable<CoreDialogs> = {
  AppAlertDialog: { kind: 'dialog', load: () => import('./components/AppAlertDialog') },
  AppAlertExceptionFreeShip: {
    kind: 'dialog',
    load: () => import('./components/AppAlertExceptionFreeShip'),
  },
  WarningAlertDialog: { kind: 'dialog', load: () => import('./components/WarningAlertDialog') },
  showModalOptionUpload: {
    kind: 'sheet',
    // The module exports this component under another name than the entry's key, so the result is
    // wrapped in an object that has the key's name.
    load: () => import('./components/attachments/UploadSheet').then(m => ({ showModalOptionUpload: m.UploadSheet })),
  },
  timeCutModal: {
    kind: 'sheet',
    isLocked: true,
    load: () => import('./components/TimeCutModal').then(m => ({ timeCutModal: m.TimeCutModal })),
  },
}
