import type { DialogTable } from '#/routes/dialogs'
import { type ProductDialogs, productDialogs } from './pages/product/table'

export type AllProductDialogs = ProductDialogs

export const allProductDialogs: DialogTable<AllProductDialogs> = {
  ...productDialogs,
}
