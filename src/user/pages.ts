import type { Gives, Nothing, PageTable } from '#/routes/table'
import type { FavoritesListModel } from '#/user/repository/favorites'

export type UserPages = {
  LoginPage: Nothing
  LoginAccountTypeSelection: Nothing
  MySpacePage: Nothing
  KudoraRegulation: Nothing
  FavoritesPage: { isMenuTab: boolean }
  FavoritesProductsPage: { list: FavoritesListModel }
  FavoriteSharedPage: { list: number }
  MyShedulesPage: { id: string }
  OrdersPage: Nothing
  NewAddressPage: Gives<boolean>
}

export const userPages: PageTable<UserPages> = {
  LoginPage: {
    title: 'Entrar',
    address: () => '/entrar',
    load: () => import('./pages/login/LoginPage').then(m => m.LoginPage),
  },
  LoginAccountTypeSelection: {
    title: 'Criar conta',
    address: () => '/criar-conta',
    load: () => import('./pages/login/LoginAccountTypeSelection').then(m => m.LoginAccountTypeSelection),
  },
  KudoraRegulation: { title: 'Meus Kudora', address: () => '/meus-kudora/regulamento' },
  MySpacePage: { title: 'Minha conta', address: () => '/minha-conta' },
  FavoritesPage: { title: 'Lista de desejos', address: () => '/favoritos' },
  FavoritesProductsPage: { title: 'Lista de desejos', address: () => '/favoritos/lista', handed: ['list'], endsAtReload: true },
  FavoriteSharedPage: { title: 'Lista de desejos', address: ({ list }) => `/lista/${list}` },
  MyShedulesPage: { title: 'Meus agendamentos', address: () => '/agendamentos' },
  OrdersPage: { title: 'Meus pedidos', address: () => '/pedidos' },
  NewAddressPage: { title: 'Novo endereço', address: () => '/novo-endereco' },
}
