import type { DialogTable } from '#/routes/dialogs'

export type UserDialogs = Record<never, never>

export const userDialogs: DialogTable<UserDialogs> = {}
