/*
 * Registers the notifications page, which takes no parameters, and loads its code on demand.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type NotificationsPages = {
  NotificationsPage: NoParams
}

export const notificationsPages: PageTable<NotificationsPages> = {
  NotificationsPage: {
    title: 'Minhas Notificações',
    address: '/notificacoes',
    load: () => import('./NotificationsPage'),
  },
}
