import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { useReturn } from '#/routes/useReturn'
import { ForCustomer } from '#/user/components/ForCustomer'
import { StatusChip } from '#/user/components/tickets/StatusChip'
import { TicketTime } from '#/user/components/tickets/TicketHead'
import styles from '#/user/components/tickets/tickets.module.css'
import { openTicket } from '#/user/controllers/tickets/openTicket'
import { TicketsController, ticketOrderings } from '#/user/controllers/tickets/TicketsController'
import type { TicketRow } from '#/user/models/tickets/tickets'

/** The customer's tickets, or those of one order. */
export const TicketsPage = ({ orderNumber }: { orderNumber?: string }) => (
  <ForCustomer title="Meus Tickets" subject="seus tickets">
    {user => <Tickets user={user} orderNumber={orderNumber} />}
  </ForCustomer>
)

function Tickets({ user, orderNumber }: { user: UserModel; orderNumber?: string }) {
  const controller = useController(() => new TicketsController(user, orderNumber))
  const { tickets, isLoading, hasFailed, selectedFilter, getTickets } = controller
  useReturn(() => getTickets())
  return (
    <main className="cards">
      <DropdownButtonFormField
        label="Ordenar por"
        items={ticketOrderings.map(value => ({ value, label: value }))}
        value={selectedFilter}
        disabled={isLoading}
        onChange={filter => void getTickets(filter)}
      />
      {tickets.length ? (
        <Panel isPadded={false}>
          {tickets.map(ticket => (
            <ListRow
              key={ticket.id}
              title={`#${ticket.number}`}
              text={<Facts {...ticket} />}
              onClick={() => openTicket(ticket.id, ticket.number)}
            />
          ))}
        </Panel>
      ) : isLoading ? (
        [1, 2, 3, 4, 5].map(row => <Skeleton key={row} height={88} />)
      ) : (
        <Panel>
          <div className={styles.none}>
            <h2>Ops, que pena!</h2>
            <p>Você ainda não possui tickets!</p>
            {hasFailed && <ButtonOutilneWidget onClick={() => getTickets(selectedFilter)}>Recarregar</ButtonOutilneWidget>}
          </div>
        </Panel>
      )}
    </main>
  )
}

const Facts = ({ subject, status, updated }: TicketRow) => (
  <span className={styles.row}>
    <span>{subject}</span>
    <StatusChip status={status} />
    <TicketTime time={updated} />
  </span>
)
