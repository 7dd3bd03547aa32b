import type { DialogTable } from '#/routes/dialogs'
import type { BottomAddedToCartParams } from './components/product/BottomAddedToCart'
import type { CartNoticeDialogParams } from './components/product/CartNoticeDialog'
import type { VoltageDialogParams } from './components/product/VoltageDialog'

export type ProductDialogs = {
  BottomAddedToCart: BottomAddedToCartParams
  CartNoticeDialog: CartNoticeDialogParams
  VoltageDialog: VoltageDialogParams
}

export const productDialogs: DialogTable<ProductDialogs> = {
  BottomAddedToCart: {
    kind: 'sheet',
    load: () => import('./components/product/BottomAddedToCart').then(m => m.BottomAddedToCart),
  },
  CartNoticeDialog: { kind: 'dialog', load: () => import('./components/product/CartNoticeDialog').then(m => m.CartNoticeDialog) },
  VoltageDialog: { kind: 'dialog', load: () => import('./components/product/VoltageDialog').then(m => m.VoltageDialog) },
}
