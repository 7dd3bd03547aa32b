import type { Nothing, PageTable } from '#/routes/table'

export type NotificationsPages = {
  NotificationsPage: Nothing
}

export const notificationsPages: PageTable<NotificationsPages> = {
  NotificationsPage: {
    title: 'Minhas Notificações',
    address: '/notificacoes',
    load: () => import('./NotificationsPage').then(m => m.NotificationsPage),
  },
}
