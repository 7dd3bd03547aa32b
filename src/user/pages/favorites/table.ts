/*
 * Registers the dialogs for favorites, with the parameters that each one takes and the way it is
 * loaded. The imports at the top are types only and vanish when compiled, so a component's code is
 * fetched only when its `load` is called.
 */
import type { DialogTable } from '#/routes/dialogs'
import type { AddProductToFavoristeListParams } from '#/user/components/favorites/AddProductToFavoristeList'
import type { ConfirmationAddToListAlertDialogParams } from '#/user/components/favorites/ConfirmationAddToListAlertDialog'
import type { CreateNewListAlertDialogParams } from '#/user/components/favorites/CreateNewListAlertDialog'
import type { DuplicateProductWidgetParams } from '#/user/components/favorites/DuplicateProductWidget'
import type { OptionsSheetParams } from '#/user/components/favorites/OptionsSheet'

/**
 * The keys are the names by which these dialogs are registered below, and each needs an entry
 * there. Most parameter types belong to their component; the last one is written out here because
 * it is just a title.
 */
export type FavoritesDialogs = {
  AddProductToFavoristeList: AddProductToFavoristeListParams
  CreateNewListAlertDialog: CreateNewListAlertDialogParams
  DuplicateProductWidget: DuplicateProductWidgetParams
  OptionsSheet: OptionsSheetParams
  ConfirmationAddToListAlertDialog: ConfirmationAddToListAlertDialogParams
  ConfirmationAlertDialog: { title: string }
}

/**
 * A new dialog needs a key in the type above and an entry here, whose `kind` tells a centred
 * dialog from a sheet.
 */
export const favoritesDialogs: DialogTable<FavoritesDialogs> = {
  AddProductToFavoristeList: {
    kind: 'dialog',
    load: () => import('#/user/components/favorites/AddProductToFavoristeList'),
  },
  CreateNewListAlertDialog: {
    kind: 'dialog',
    load: () => import('#/user/components/favorites/CreateNewListAlertDialog'),
  },
  DuplicateProductWidget: {
    kind: 'dialog',
    load: () => import('#/user/components/favorites/DuplicateProductWidget'),
  },
  OptionsSheet: { kind: 'sheet', load: () => import('#/user/components/favorites/OptionsSheet') },
  ConfirmationAddToListAlertDialog: {
    kind: 'dialog',
    load: () => import('#/user/components/favorites/ConfirmationAddToListAlertDialog'),
  },
  ConfirmationAlertDialog: {
    kind: 'dialog',
    load: () => import('#/user/components/favorites/ConfirmationAlertDialog'),
  },
}
