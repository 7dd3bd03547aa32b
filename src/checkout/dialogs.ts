import type { DialogTable } from '#/routes/dialogs'
import type { Gives } from '#/routes/table'
import type { ConfirmationAddToListAlertDialogParams } from './components/favorites/ConfirmationAddToListAlertDialog'
import type { CreateNewListAlertDialogParams } from './components/favorites/CreateNewListAlertDialog'

export type CheckoutDialogs = {
  QuantityLimitDialog: Gives<true>
  AddProductToFavoristeList: Gives<'update' | 'create'>
  CreateNewListAlertDialog: CreateNewListAlertDialogParams
  ConfirmationAddToListAlertDialog: ConfirmationAddToListAlertDialogParams
}

export const checkoutDialogs: DialogTable<CheckoutDialogs> = {
  QuantityLimitDialog: {
    kind: 'dialog',
    load: () => import('./components/cart/QuantityLimitDialog').then(m => m.QuantityLimitDialog),
  },
  AddProductToFavoristeList: {
    kind: 'dialog',
    load: () => import('./components/favorites/AddProductToFavoristeList').then(m => m.AddProductToFavoristeList),
  },
  CreateNewListAlertDialog: {
    kind: 'dialog',
    load: () => import('./components/favorites/CreateNewListAlertDialog').then(m => m.CreateNewListAlertDialog),
  },
  ConfirmationAddToListAlertDialog: {
    kind: 'dialog',
    load: () => import('./components/favorites/ConfirmationAddToListAlertDialog').then(m => m.ConfirmationAddToListAlertDialog),
  },
}
