import { CircleCheck, SearchX } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import { useReturn } from '#/routes/useReturn'
import { ForCustomer } from '#/user/components/ForCustomer'
import { TicketHead } from '#/user/components/tickets/TicketHead'
import { TicketSections } from '#/user/components/tickets/TicketSections'
import styles from '#/user/components/tickets/tickets.module.css'
import { TicketDetailController } from '#/user/controllers/tickets/TicketDetailController'
import type { TicketsPages } from './table'

type Props = TicketsPages['TicketDetailPage']

/** One ticket, for the customer it was opened for. */
export const TicketDetailPage = (props: Props) => (
  <ForCustomer title={`Ticket #${props.ticketNumber}`} subject="seus tickets">
    {user => (user.idClient === props.customer ? <Ticket {...props} user={user} /> : <NoTicket />)}
  </ForCustomer>
)

export const NoTicket = ({ onRetry }: { onRetry?: () => unknown }) => (
  <main>
    <EmptyPage icon={<SearchX size={64} />} title="Nenhum detalhe do ticket foi encontrado.">
      {onRetry && <ButtonOutilneWidget onClick={onRetry}>Recarregar</ButtonOutilneWidget>}
    </EmptyPage>
  </main>
)

function Ticket({ idTicket, ticketNumber, customer, user }: Props & { user: UserModel }) {
  const controller = useController(() => new TicketDetailController(user, idTicket))
  const { ticket, isLoading, isDownloading, isResolved, canReopen, getTicketDetail } = controller
  useReturn(getTicketDetail)
  if (!ticket) return isLoading ? <Outline /> : <NoTicket onRetry={getTicketDetail} />

  const write = (isFinalize: boolean, isReopen = false) =>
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
          {canReopen && <ButtonOutilneWidget onClick={() => write(false, true)}>Reabrir Ticket</ButtonOutilneWidget>}
        </>
      ) : (
        <>
          <ButtonBackgroundColorWidget onClick={() => write(false)}>Responder Ticket</ButtonBackgroundColorWidget>
          <ButtonOutilneWidget onClick={() => write(true)}>Finalizar Ticket</ButtonOutilneWidget>
        </>
      )}
      {isDownloading && <LoadWidget isVeil message="Baixando anexo..." />}
    </main>
  )
}

export const Outline = () => (
  <main className="cards" aria-busy>
    <Skeleton height={110} />
    <Skeleton height={160} />
    <Skeleton height={48} />
  </main>
)
