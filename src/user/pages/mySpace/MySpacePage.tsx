/*
 * Builds the start page of the account from a greeting, four tiles and a list of links. The parts
 * read the account from `useUser` themselves and tell apart a guest, an account that is loading, a
 * customer, and a customer whose record failed to load. Settings in `Data.genericConfig` decide
 * about further links, and tiles and list depend on each other: if the prize draw takes the tile
 * of the favourites, the list gets a row for them.
 */
import { ChevronRight, CreditCard, Heart, LogOut, Package, Ticket, UserRound } from 'lucide-react'
import { useEffect } from 'react'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { describeFailure } from '#/core/models/Result'
import { appVersion, Environment } from '#/core/settings'
import { Menu } from '#/routes/Menu'
import { Tab } from '#/routes/NavigatorStateKVO'
import { goBack, preloadPagesWhenIdle, push, stack } from '#/routes/stack'
import { WeakPassword } from '#/user/components/myData/WeakPassword'
import { ProfileImage } from '#/user/components/mySpace/ProfileImage'
import { MySpaceController } from '#/user/controllers/MySpaceController'
import styles from './MySpacePage.module.css'

/** The main page of an account. It shows who is signed in and links to everything that belongs to them. */
export function MySpacePage() {
  // Affects only the row "Vendas" in the list.
  const { showFrente } = useController(() => new MySpaceController())
  const { user } = useUser()
  // What `preloadPagesWhenIdle` returns becomes the cleanup of this effect, so it has to be a
  // function or undefined.
  useEffect(() => preloadPagesWhenIdle('OrdersPage', 'MyDataPage', 'NotificationsPage', 'PrivacyPage'), [])
  return (
    <>
      <TopBar title="Meu Espaço" onBack={stack.entries.length === 1 ? null : goBack} />
      <main className={styles.page}>
        <Greeting />
        {user?.weakPasswordBit && (
          <div className={styles.notice}>
            <WeakPassword />
          </div>
        )}
        <Tiles />
        <Entries showFrente={showFrente} />
        <p className={styles.version}>Versão: {appVersion}</p>
      </main>
      <Menu />
    </>
  )
}

function Greeting() {
  const { user, isLoading, failure } = useUser()
  // The skeleton is only for an account without a record. If the record is loaded again while one
  // is there, the greeting stays on the screen.
  if (!user && isLoading) return <GreetingSkeleton />
  return (
    <header className={styles.greeting}>
      {user && <ProfileImage photo={user.photo} />}
      <div>
        <h2>{user?.firstName ? `Olá, ${user.firstName.toUpperCase()}!` : 'Olá, seja bem vindo!'}</h2>
        {user && <p>{user.email}</p>}
        {failure && <p>{describeFailure(failure, 'Não foi possível carregar a sua conta')}.</p>}
        <AccountButtons />
      </div>
    </header>
  )
}

/**
 * "Recarregar" comes before "Sair", because the customer's photo appears in the place of the first button when their record loads.
 * If "Sair" moved there instead, a second tap on "Recarregar" would sign the customer out.
 */
function AccountButtons() {
  const userController = useUser()
  const { user, code, failure } = userController
  const isSignedIn = !!user || !!failure // with a `failure`, only the customer's record is missing
  if (!isSignedIn) {
    return (
      <ButtonBackgroundColorWidget width="auto" className={styles.enter} onClick={() => void push('LoginPage')}>
        Entrar ou criar conta
      </ButtonBackgroundColorWidget>
    )
  }
  // The customer's `code` is missing if the module for signing in and out couldn't be loaded. A sign-out would then leave their
  // favourites on the phone, and the next customer would get them.
  const canSignOut = code !== undefined
  // With a record and a `code` there is only "Sair". With a failure both buttons appear, or only
  // "Recarregar" if the `code` is missing too.
  return (
    <div className={styles.links}>
      {!user && (
        <button type="button" className={styles.link} onClick={() => void userController.restoreSignIn()}>
          Recarregar
        </button>
      )}
      {canSignOut && (
        <button type="button" className={styles.link} onClick={() => void userController.signOut()}>
          <LogOut size={18} aria-hidden />
          Sair
        </button>
      )}
    </div>
  )
}

/**
 * Uses the same outer class as the real greeting, with a circle in the place of the photo, so that
 * the page moves little when the account has loaded.
 */
const GreetingSkeleton = () => (
  <header className={styles.greeting} aria-busy>
    <Skeleton width={78} height={78} radius="50%" />
    <div className={styles.lines}>
      <Skeleton width={180} height={24} />
      <Skeleton width={220} height={18} />
      <Skeleton width={60} height={20} />
    </div>
  </header>
)

/**
 * The third tile is either the prize draw or the favourites, so there are four tiles in both
 * cases. The title is also the key of a tile and has to be unique.
 */
function Tiles() {
  const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
  const { navigatorState } = scope
  const favorites = {
    title: 'Meus Favoritos',
    Icon: Heart,
    // With `habilitaOutlet` the favourites open as a page on top of this one, otherwise as the
    // content of the third tab. `isMenuTab` tells the page which of the two it is, so it has to
    // change together with the call.
    open: () =>
      habilitaOutlet
        ? push('FavoritesPage', { isMenuTab: false })
        : navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }),
  }
  const prizeDraw = {
    title: Environment.campaignName,
    Icon: Ticket,
    // Uses the same tab as the favourites. The options are the fourth argument, so the empty
    // object for the page's parameters can't be left out.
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

/**
 * One row of the list. The title is also its key, so two visible rows can't have the same one.
 */
interface Entry {
  title: string
  subtitle: string
  /**
   * Shown as a badge only if it is above zero. It is undefined for rows without a counter, and as
   * long as there is no record.
   */
  count?: number
  /**
   * The result is ignored, so a row may return whatever its navigation call returns.
   */
  open: () => unknown
}

/**
 * Builds the rows for the current customer and settings. A customer whose record failed to load is
 * treated like a guest here once the loading has ended: "Notificações" and "Meus Kudora" are
 * missing for them.
 */
function Entries({ showFrente }: { showFrente: boolean }) {
  const { user, isLoading } = useUser()
  // Some rows are only for signed-in customers. Show them while the account is loading too, so that the rows below don't move.
  const isCustomer = !!user || isLoading
  const { habilitaSorteio, bitAutoAtendimentoOracle } = Data.genericConfig
  // Without a record, the customer is treated as a person. A company therefore sees "Meus
  // Endereços" while its account is loading, and then "Minhas Empresas" in the same place with the
  // same subtitle, so no other row moves.
  const isPerson = !user || user.isPerson
  const addressSubtitle = 'Adicionar, alterar endereço de entrega'
  // A row whose condition isn't met leaves false or undefined in its place, which the rendering
  // skips, so the order on the screen is the order here. "Meus Kudora" is visible during loading
  // and disappears if the record then has `bitFraudster`.
  const entries: (false | undefined | Entry)[] = [
    isPerson && { title: 'Meus Endereços', subtitle: addressSubtitle, open: () => push('AddressPage') },
    !isPerson && { title: 'Minhas Empresas', subtitle: addressSubtitle, open: () => push('CompanyPage') },
    isCustomer && {
      title: 'Notificações',
      subtitle: 'Suas mensagens',
      count: user?.unreadNotifications,
      open: () => push('NotificationsPage'),
    },
    habilitaSorteio && {
      title: 'Meus Favoritos',
      subtitle: 'Seus produtos salvos',
      // Opens as a page of its own whatever `habilitaOutlet` says, because this row exists only
      // while the prize draw has the tile.
      open: () => push('FavoritesPage', { isMenuTab: false }),
    },
    { title: 'Programa Afiliados', subtitle: 'Programa de afiliados KVO', open: () => push('AffiliateProgramPage') },
    bitAutoAtendimentoOracle && { title: 'Meus Tickets', subtitle: 'Gerenciar tickets', open: () => push('TicketsPage') },
    isCustomer &&
      !user?.bitFraudster && { title: 'Meus Kudora', subtitle: 'Programa de vantagem', open: () => push('KudoraPage') },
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
