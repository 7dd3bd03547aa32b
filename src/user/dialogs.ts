/*
 * Merges the dialog tables of four page groups into one, with a matching type.
 */
import type { DialogTable } from '#/routes/dialogs'
import { type FavoritesDialogs, favoritesDialogs } from './pages/favorites/table'
import { type MySpaceDialogs, mySpaceDialogs } from './pages/mySpace/table'
import { type SchedulesDialogs, schedulesDialogs } from './pages/schedules/table'
import { type ServiceTicketDialogs, serviceTicketDialogs } from './pages/serviceTicket/table'

export type AllUserDialogs = FavoritesDialogs & MySpaceDialogs & SchedulesDialogs & ServiceTicketDialogs

/**
 * If two tables had the same key, the later spread would silently win, so keys must differ between
 * them.
 */
export const allUserDialogs: DialogTable<AllUserDialogs> = {
  ...favoritesDialogs,
  ...mySpaceDialogs,
  ...schedulesDialogs,
  ...serviceTicketDialogs,
}
