/*
 * Merges the page tables of the user area's sections into one type and one object. Each section
 * contributes a pair from its own `table` module: a type that maps page names to their parameters,
 * and the matching table. The two merged exports must cover the same sections, so a new section
 * needs its import, a member in the type and a spread in the object.
 */
import type { PageTable } from '#/routes/table'
import { type AddressPages, addressPages } from './pages/address/table'
import { type AffiliateProgramPages, affiliateProgramPages } from './pages/affiliateProgram/table'
import { type AutoServicePages, autoServicePages } from './pages/autoService/table'
import { type CardsPages, cardsPages } from './pages/cards/table'
import { type CompanyPages, companyPages } from './pages/company/table'
import { type KudoraPages, kudoraPages } from './pages/kudora/table'
import { type LoginPages, loginPages } from './pages/login/table'
import { type MyDataPages, myDataPages } from './pages/myData/table'
import { type MySpacePages, mySpacePages } from './pages/mySpace/table'
import { type NotificationsPages, notificationsPages } from './pages/notifications/table'
import { type PrivacyPages, privacyPages } from './pages/privacy/table'
import { type SchedulesPages, schedulesPages } from './pages/schedules/table'
import { type ServiceTicketPages, serviceTicketPages } from './pages/serviceTicket/table'
import { type TicketsPages, ticketsPages } from './pages/tickets/table'
import { type TrackingPages, trackingPages } from './pages/tracking/table'
import { type ValleysPages, valleysPages } from './pages/valleys/table'

/**
 * An intersection has the page names of all its members, so `AllUserPages['AddressPage']` gives
 * the same parameters as `AddressPages['AddressPage']`.
 */
export type AllUserPages = AddressPages &
  AffiliateProgramPages &
  AutoServicePages &
  CardsPages &
  CompanyPages &
  KudoraPages &
  LoginPages &
  MyDataPages &
  MySpacePages &
  NotificationsPages &
  PrivacyPages &
  SchedulesPages &
  ServiceTicketPages &
  TicketsPages &
  TrackingPages &
  ValleysPages

/**
 * Page names must be unique across the sections: if two tables had the same key, the later spread
 * would silently replace the earlier one.
 */
export const allUserPages: PageTable<AllUserPages> = {
  ...addressPages,
  ...affiliateProgramPages,
  ...autoServicePages,
  ...cardsPages,
  ...companyPages,
  ...kudoraPages,
  ...loginPages,
  ...myDataPages,
  ...mySpacePages,
  ...notificationsPages,
  ...privacyPages,
  ...schedulesPages,
  ...serviceTicketPages,
  ...ticketsPages,
  ...trackingPages,
  ...valleysPages,
}
