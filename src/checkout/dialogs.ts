import type { DialogTable } from '#/routes/dialogs'

export type CheckoutDialogs = Record<never, never>

export const checkoutDialogs: DialogTable<CheckoutDialogs> = {}
