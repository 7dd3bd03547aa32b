import type { DialogTable } from '#/routes/dialogs'

export type ProductDialogs = Record<never, never>

export const productDialogs: DialogTable<ProductDialogs> = {}
