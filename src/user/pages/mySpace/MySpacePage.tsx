import { ChevronRight, CreditCard, Heart, LogOut, Package, Ticket, UserRound } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { useController, useNotifier } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { appVersion, Environment } from '#/core/settings'
import { Menu } from '#/home/components/Menu'
import { Tab } from '#/routes/NavigatorStateKVO'
import { back, push, stack } from '#/routes/stack'
import { MySpaceController } from '#/user/controllers/MySpaceController'
import styles from './MySpacePage.module.css'

/** The account's own page: who is signed in, and the way to all that belongs to them. */
export function MySpacePage() {
  const { showFrente } = useController(() => new MySpaceController())
  return (
    <>
      <TopBar title="Meu Espaço" onBack={stack.entries.length === 1 ? null : back} />
      <main className={styles.page}>
        <Greeting />
        <Tiles />
        <Entries showFrente={showFrente} />
        <p className={styles.version}>Versão: {appVersion}</p>
      </main>
      <Menu />
    </>
  )
}

function Greeting() {
  const userController = useNotifier(scope.userController)
  const { user } = userController
  return (
    <header className={styles.greeting}>
      {user && (
        <span className={styles.photo}>{user.photo ? <img src={user.photo} alt="" /> : <UserRound size={30} aria-hidden />}</span>
      )}
      <div>
        <h2>{user?.firstName ? `Olá, ${user.firstName.toUpperCase()}!` : 'Olá, seja bem vindo!'}</h2>
        {user && <p>{user.email}</p>}
        {/* two buttons, or the focus that was on one would come back to the other */}
        {user ? (
          <button key="out" type="button" onClick={() => void userController.signOut()}>
            <LogOut size={18} aria-hidden />
            Sair
          </button>
        ) : (
          <button key="in" type="button" onClick={() => void push('LoginPage')}>
            Entrar ou criar conta
          </button>
        )}
      </div>
    </header>
  )
}

function Tiles() {
  const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
  const { navigatorState } = scope
  const favorites = {
    title: 'Meus Favoritos',
    Icon: Heart,
    open: () =>
      habilitaOutlet
        ? push('FavoritesPage', { isMenuTab: false })
        : navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }),
  }
  const prizeDraw = {
    title: Environment.campaignName,
    Icon: Ticket,
    open: () => navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { isGated: true }),
  }
  const tiles = [
    { title: 'Meus Dados', Icon: UserRound, open: () => push('MyDataPage') },
    { title: 'Meus Pedidos', Icon: Package, open: () => push('OrdersPage') },
    habilitaSorteio ? prizeDraw : favorites,
    { title: 'Meus Cartões', Icon: CreditCard, open: () => push('CardsPage') },
  ]
  return (
    <div className={styles.tiles}>
      {tiles.map(({ title, Icon, open }) => (
        <button key={title} type="button" onClick={() => void open()}>
          <Icon size={24} aria-hidden />
          {title}
        </button>
      ))}
    </div>
  )
}

interface Entry {
  title: string
  subtitle: string
  count?: number
  open: () => unknown
}

function Entries({ showFrente }: { showFrente: boolean }) {
  const { user } = useNotifier(scope.userController)
  const { habilitaSorteio, bitAutoAtendimentoOracle } = Data.genericConfig
  const isPerson = !user || user.typePerson === 'F'
  const whereTo = 'Adicionar, alterar endereço de entrega'
  const entries: (false | undefined | Entry)[] = [
    isPerson && { title: 'Meus Endereços', subtitle: whereTo, open: () => push('AddressPage') },
    !isPerson && { title: 'Minhas Empresas', subtitle: whereTo, open: () => push('CompanyPage') },
    user && {
      title: 'Notificações',
      subtitle: 'Suas mensagens',
      count: user.unreadNotifications,
      open: () => push('NotificationsPage'),
    },
    habilitaSorteio && {
      title: 'Meus Favoritos',
      subtitle: 'Seus produtos salvos',
      open: () => push('FavoritesPage', { isMenuTab: false }),
    },
    { title: 'Programa Afiliados', subtitle: 'Programa de afiliados KVO', open: () => push('AffiliateProgramPage') },
    bitAutoAtendimentoOracle && { title: 'Meus Tickets', subtitle: 'Gerenciar tickets', open: () => push('TicketsPage') },
    user && !user.bitFraudster && { title: 'Meus Kudora', subtitle: 'Programa de vantagem', open: () => push('KudoraPage') },
    { title: 'Meus Vales', subtitle: 'Gerenciar meus vales', open: () => push('MyValleysPage') },
    { title: 'Minha Privacidade', subtitle: 'Gerenciar a privacidade da conta', open: () => push('PrivacyPage') },
    { title: 'Minhas Garantias', subtitle: 'Visualizar minhas garantias', open: () => push('MyGuaranteesPage') },
    { title: 'Minhas Avaliações', subtitle: 'Gerenciar minhas avaliações', open: () => push('MyAssessmentsPage') },
    { title: 'Atendimento', subtitle: 'Fale conosco, telefones', open: () => push('ServicePage') },
    showFrente && {
      title: 'Vendas',
      subtitle: 'Fale com um vendedor especialista',
      open: () => push('MyShedulesPage', { id: '000' }),
    },
    { title: 'Avalie o APP', subtitle: 'Conte-nos sobre sua experiência', open: () => push('FeedbackAppPage') },
  ]
  return (
    <ul className={styles.entries}>
      {entries.map(
        entry =>
          entry && (
            <li key={entry.title}>
              <button type="button" onClick={() => void entry.open()}>
                <span>
                  <b>{entry.title}</b>
                  {!!entry.count && entry.count > 0 && <span className={styles.count}>{entry.count}</span>}
                  <small>{entry.subtitle}</small>
                </span>
                <ChevronRight size={20} aria-hidden />
              </button>
            </li>
          ),
      )}
    </ul>
  )
}
