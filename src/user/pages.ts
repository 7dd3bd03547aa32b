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
  MyDataPage: Nothing
  CardsPage: Nothing
  AddressPage: Nothing
  CompanyPage: Nothing
  NotificationsPage: Nothing
  AffiliateProgramPage: Nothing
  TicketsPage: Nothing
  KudoraPage: Nothing
  MyValleysPage: Nothing
  PrivacyPage: Nothing
  MyGuaranteesPage: Nothing
  ServicePage: Nothing
  FeedbackAppPage: Nothing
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
  MySpacePage: {
    title: 'Meu Espaço',
    address: () => '/minha-conta',
    load: () => import('./pages/mySpace/MySpacePage').then(m => m.MySpacePage),
  },
  FavoritesPage: { title: 'Lista de desejos', address: () => '/favoritos' },
  FavoritesProductsPage: { title: 'Lista de desejos', address: () => '/favoritos/lista', handed: ['list'], endsAtReload: true },
  FavoriteSharedPage: { title: 'Lista de desejos', address: ({ list }) => `/lista/${list}` },
  MyShedulesPage: { title: 'Meus agendamentos', address: () => '/agendamentos' },
  OrdersPage: { title: 'Meus pedidos', address: () => '/pedidos' },
  MyDataPage: { title: 'Meus Dados', address: () => '/meus-dados' },
  CardsPage: { title: 'Meus Cartões', address: () => '/cartoes' },
  AddressPage: { title: 'Meus Endereços', address: () => '/enderecos' },
  CompanyPage: { title: 'Minhas Empresas', address: () => '/empresas' },
  NotificationsPage: { title: 'Notificações', address: () => '/notificacoes' },
  AffiliateProgramPage: { title: 'Programa Afiliados', address: () => '/programa-afiliados' },
  TicketsPage: { title: 'Meus Tickets', address: () => '/tickets' },
  KudoraPage: { title: 'Meus Kudora', address: () => '/meus-kudora' },
  MyValleysPage: { title: 'Meus Vales', address: () => '/vales' },
  PrivacyPage: { title: 'Minha Privacidade', address: () => '/privacidade' },
  MyGuaranteesPage: { title: 'Minhas Garantias', address: () => '/garantias' },
  ServicePage: { title: 'Atendimento', address: () => '/atendimento' },
  FeedbackAppPage: { title: 'Avalie o APP', address: () => '/avalie-o-app' },
  NewAddressPage: { title: 'Novo endereço', address: () => '/novo-endereco' },
}
