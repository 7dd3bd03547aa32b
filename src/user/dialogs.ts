import type { DialogTable } from '#/routes/dialogs'
import { type CardsDialogs, cardsDialogs } from './pages/cards/table'
import { type FavoritesDialogs, favoritesDialogs } from './pages/favorites/table'
import { type MySpaceDialogs, mySpaceDialogs } from './pages/mySpace/table'
import { type ServiceTicketDialogs, serviceTicketDialogs } from './pages/serviceTicket/table'

export type AllUserDialogs = CardsDialogs & FavoritesDialogs & MySpaceDialogs & ServiceTicketDialogs

export const allUserDialogs: DialogTable<AllUserDialogs> = {
  ...cardsDialogs,
  ...favoritesDialogs,
  ...mySpaceDialogs,
  ...serviceTicketDialogs,
}
