/*
 * Registers the pages for favourite lists with the router, each with its parameters, address and
 * lazy loader.
 */
import type { PageTable } from '#/routes/table'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'

export type FavoritesPages = {
  FavoritesPage: { isMenuTab: boolean }
  /**
   * Takes the whole model, which no address can hold, so the page ends at a reload. The shared
   * page takes just the number and can be opened from a link.
   */
  FavoritesProductsPage: { list: FavoritesListModel }
  FavoriteSharedPage: { list: number }
}

export const favoritesPages: PageTable<FavoritesPages> = {
  FavoritesPage: {
    title: 'Lista de desejos',
    address: '/favoritos',
    link: { isMenuTab: false },
    load: () => import('./FavoritesPage'),
  },
  FavoritesProductsPage: {
    title: 'Lista de desejos',
    address: '/favoritos/lista',
    memoryOnly: ['list'],
    endsAtReload: true,
    load: () => import('./FavoritesProductsPage'),
  },
  FavoriteSharedPage: {
    title: 'Lista de desejos',
    address: '/lista/#list',
    load: () => import('./FavoriteSharedPage'),
  },
}
