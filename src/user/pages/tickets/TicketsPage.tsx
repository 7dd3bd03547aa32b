/*
 * Shows the tickets that a `TicketsController` loads for the signed-in customer, with a menu to
 * change their order. The controller holds both the loaded list and the chosen ordering, so
 * picking another ordering goes through it and comes back as a new `tickets` list. A tap opens the
 * ticket by its id and number, and coming back loads the list again.
 */
import { MessagesSquare } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { EmptyPage } from '#/core/components/EmptyPage'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { StatusChip } from '#/user/components/tickets/StatusChip'
import { TicketTime } from '#/user/components/tickets/TicketHead'
import styles from '#/user/components/tickets/tickets.module.css'
import { openTicket } from '#/user/controllers/tickets/openTicket'
import { TicketsController, ticketOrderings } from '#/user/controllers/tickets/TicketsController'
import type { TicketRow } from '#/user/models/tickets/tickets'

/** Lists the customer's tickets. With `orderNumber`, it lists only those about that order. */
export const TicketsPage = ({ orderNumber }: { orderNumber?: string }) => (
  <RequireSignIn title="Meus Tickets" subject="seus tickets">
    {user => <Tickets user={user} orderNumber={orderNumber} />}
  </RequireSignIn>
)

/**
 * Mounted only for a signed-in user, so the controller can count on having one. Without
 * `orderNumber`, it isn't limited to an order.
 */
function Tickets({ user, orderNumber }: { user: UserModel; orderNumber?: string }) {
  const controller = useController(() => new TicketsController(user, orderNumber))
  // `setOrdering` and `load` are passed on as bare functions, so they have to work without being
  // called on the controller.
  const { tickets, ordering, setOrdering, load } = controller
  // A ticket may have been answered, closed or reopened in the meantime, which changes its status
  // and time in this list.
  useOnReturnToPage(load)
  // The menu is hidden only once an empty list has been loaded. Before that
  // `controller.value?.length` is undefined, which also differs from 0, so the menu already stands
  // above the skeleton and doesn't push the rows down when they arrive.
  return (
    <main className="cards">
      {controller.value?.length !== 0 && (
        <DropdownButtonFormField
          label="Ordenar por"
          items={ticketOrderings.map(value => ({ value, label: value }))}
          value={ordering}
          onChange={setOrdering}
        />
      )}
      <AsyncContent loader={controller} showsRefusal skeleton={[1, 2, 3, 4, 5].map(row => <Skeleton key={row} height={88} />)}>
        {() =>
          tickets.length ? (
            <Panel isPadded={false}>
              {tickets.map(ticket => (
                <ListRow
                  key={ticket.id}
                  title={`#${ticket.number}`}
                  text={<TicketSummary {...ticket} />}
                  onClick={() => openTicket(ticket.id, ticket.number)}
                />
              ))}
            </Panel>
          ) : (
            <EmptyPage icon={<MessagesSquare size={64} />} title="Ops, que pena!" text="Você ainda não possui tickets!">
              <ButtonBackgroundColorWidget onClick={() => void push('OrdersPage')}>Ver meus pedidos</ButtonBackgroundColorWidget>
            </EmptyPage>
          )
        }
      </AsyncContent>
    </main>
  )
}

/**
 * Receives a whole row but shows only three of its fields. The list itself uses the other two: the
 * number as the title, and both id and number to open the ticket.
 */
const TicketSummary = ({ subject, status, updated }: TicketRow) => (
  <span className={styles.row}>
    <span>{subject}</span>
    <StatusChip status={status} />
    <TicketTime time={updated} />
  </span>
)
