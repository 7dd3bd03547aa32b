/*
 * Loads a ticket through a `TicketDetailController` and offers the actions that its state allows.
 * An open ticket can be answered or closed, a resolved one reopened while `canReopen` holds, and
 * after that only a notice remains. The actions open the comment page, which reuses the
 * placeholder defined here. The data is loaded again when the customer returns to the page or the
 * app, and when files arrive late.
 */
import { CircleCheck, SearchX } from 'lucide-react'
import { useEffect } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import type { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { TicketHead } from '#/user/components/tickets/TicketHead'
import { TicketSections } from '#/user/components/tickets/TicketSections'
import styles from '#/user/components/tickets/tickets.module.css'
import { lateFiles } from '#/user/controllers/tickets/TicketCommentController'
import { TicketDetailController } from '#/user/controllers/tickets/TicketDetailController'
import type { TicketDetail } from '#/user/models/tickets/tickets'
import type { TicketsPages } from './table'

type Props = TicketsPages['TicketDetailPage']

/** Shows the status, messages and files of a ticket, and the buttons to answer, close or reopen it. */
export const TicketDetailPage = (props: Props) => (
  <RequireSignIn title={`Ticket #${props.ticketNumber}`} subject="seus tickets">
    {user => <Ticket {...props} user={user} />}
  </RequireSignIn>
)

/**
 * Stands for a load that has ended without a ticket, which the loader marks with exactly null. An
 * undefined value means that nothing has been loaded, and `AsyncContent` then shows the skeleton
 * or the failure.
 */
const NoTicket = () => (
  <main>
    <EmptyPage icon={<SearchX size={64} />} title="Nenhum detalhe do ticket foi encontrado." />
  </main>
)

/** Shown instead of a ticket that is still loading, can't be loaded or doesn't exist. */
export const TicketPlaceholder = ({ controller }: { controller: Loader<TicketDetail | null> }) =>
  controller.value === null ? (
    <NoTicket />
  ) : (
    <main className="cards">
      <AsyncContent loader={controller} showsRefusal failureText="Não foi possível carregar o ticket" skeleton={skeleton}>
        {() => null}
      </AsyncContent>
    </main>
  )

/**
 * `customer` isn't used for loading, only passed on to the comment page, which needs the same
 * parameters.
 */
function Ticket({ idTicket, ticketNumber, customer, user }: Props & { user: UserModel }) {
  const controller = useController(() => new TicketDetailController(user, idTicket))
  const { value: ticket, isDownloading, isResolved, canReopen, reload, refreshAll } = controller
  // The comment page closes onto this one after sending, so this brings in the new message and
  // status.
  useOnReturnToPage(reload)
  useOnReturnToApp(refreshAll)
  // Files may still be on their way when the customer has already come back from the comment page,
  // so returning alone wouldn't show them. What `addListener` returns goes to `useEffect` as the
  // clean-up. A `refreshAll` that changed at each render would subscribe anew each time.
  useEffect(() => lateFiles.addListener(refreshAll), [refreshAll])
  // Must come after the hooks above, because their number and order may not change between
  // renders.
  if (!ticket) return <TicketPlaceholder controller={controller} />

  // Both flags default to false, so `writeMessage()` opens a plain answer and `writeMessage({
  // isReopen: true })` a reopening. The outer `= {}` is what allows the call without an argument.
  const writeMessage = ({ isFinalize = false, isReopen = false } = {}) =>
    push('TicketCommentPage', { idTicket, ticketNumber, customer, isFinalize, isReopen })
  return (
    <main className="cards">
      <TicketHead ticket={ticket}>
        {isResolved && !canReopen && (
          <p className={styles.notice}>
            Este ticket foi finalizado <b>há mais de 48 horas.</b>
            <br />
            Caso continue com dúvidas, por favor, abra um novo ticket.
          </p>
        )}
      </TicketHead>
      <TicketSections controller={controller} />
      {isResolved ? (
        <>
          <p className={styles.done}>
            <CircleCheck size={20} aria-hidden />
            Este ticket já foi finalizado
          </p>
          {canReopen && (
            <ButtonOutilneWidget onClick={() => writeMessage({ isReopen: true })}>Reabrir Ticket</ButtonOutilneWidget>
          )}
        </>
      ) : (
        <>
          <ButtonBackgroundColorWidget onClick={() => writeMessage()}>Responder Ticket</ButtonBackgroundColorWidget>
          <ButtonOutilneWidget onClick={() => writeMessage({ isFinalize: true })}>Finalizar Ticket</ButtonOutilneWidget>
        </>
      )}
      {isDownloading && <LoadWidget isVeil message="Baixando anexo..." />}
    </main>
  )
}

/**
 * Declared below its use without harm: `TicketPlaceholder` reads it only when it renders, after
 * the whole module has run.
 */
const skeleton = (
  <>
    <Skeleton height={110} />
    <Skeleton height={160} />
    <Skeleton height={48} />
  </>
)
