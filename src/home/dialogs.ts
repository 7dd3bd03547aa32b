/*
 * Declares an empty dialog table: the home contributes no dialogs.
 */
import type { DialogTable } from '#/routes/dialogs'

export type HomeDialogs = Record<never, never>

export const homeDialogs: DialogTable<HomeDialogs> = {}
