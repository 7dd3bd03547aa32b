/*
 * Registers the live sale's page, whose code is imported only when `load` runs.
 */
import type { PageTable } from '#/routes/table'

export type LivePages = {
  LivePage: { id: string }
}

export const livePages: PageTable<LivePages> = {
  LivePage: { title: 'Ao vivo', address: '/live/:id', load: () => import('./LivePage') },
}
