/*
 * Ends the ticket steps with one of two results, chosen by `success`. Both share the `Result`
 * layout and differ in icon, texts and first button: a created ticket can be opened, while a
 * failure leads back to the deliveries. The second button goes to the home page in both cases.
 * Each button replaces or closes the pages behind this one, so the finished steps can't be reached
 * again.
 */
import { Check, Ticket } from 'lucide-react'
import type { ReactNode } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { replaceAll } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { AutoServiceAppBar } from '#/user/components/autoService/AutoServiceAppBar'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import { closeAllAndOpenDeliveries, closeAllAndOpenTicket } from '#/user/controllers/serviceTicket/leaveTicketSteps'
import styles from './TicketPage.module.css'
import type { ServiceTicketPages } from './table'

/** Shows whether a ticket was created. From here, the customer can't go back to the earlier steps. */
export function TicketPage(props: ServiceTicketPages['TicketPage']) {
  // The id and number are optional because a failed attempt has no ticket. The empty defaults only
  // satisfy the string types, since the failure branch doesn't use them.
  const { success, incidentId = '', ticketNumber = '', customer, clientId, orderId, orderDate } = props
  // Renames the parameters to the field names that `closeAllAndOpenDeliveries` takes. `clientCode`
  // may be the code of a company, so it can differ from `customer`.
  const order = { customer, clientCode: clientId, orderCode: orderId, orderDate }
  // Returning true holds every attempt to go back. The app bar gets a null `onBack` for the same
  // reason, which leaves the buttons below as the ways out.
  useBackHandler(() => true)
  return (
    <>
      <AutoServiceAppBar orderId={orderId} orderDate={orderDate} onBack={null} />
      <RequireOrderOwner customer={customer}>
        <main className="cards">
          {success ? (
            <Result
              icon={<Check size={24} strokeWidth={3} />}
              title="Estamos processando sua solicitação."
              text="Em breve você receberá um e-mail com mais informações."
              action={
                <ButtonOutilneWidget onClick={() => closeAllAndOpenTicket(incidentId, ticketNumber)}>
                  ver ticket
                </ButtonOutilneWidget>
              }
            >
              <p>
                O número do seu ticket <b className={styles.number}>{ticketNumber}</b>.
              </p>
            </Result>
          ) : (
            <Result
              hasFailed
              icon={<Ticket size={24} />}
              title="Ops! Não foi possível processar seu ticket."
              text="Tente novamente dentro de instantes."
              action={<ButtonOutilneWidget onClick={() => closeAllAndOpenDeliveries(order)}>voltar</ButtonOutilneWidget>}
            />
          )}
        </main>
      </RequireOrderOwner>
    </>
  )
}

/**
 * Holds what differs between success and failure; the home button is fixed in `Result` itself.
 */
interface ResultProps {
  /**
   * Left out on success, where it counts as false.
   */
  hasFailed?: boolean
  icon: ReactNode
  title: string
  text: string
  /** A button, shown beside the one that opens the home page. */
  action: ReactNode
  /**
   * Extra lines between the text and the buttons. Only the success result passes some, to show the
   * ticket number.
   */
  children?: ReactNode
}

/**
 * The icon is hidden from screen readers because the title already tells the outcome.
 * `data-failed` hands the outcome to the stylesheet.
 */
const Result = ({ hasFailed = false, icon, title, text, action, children }: ResultProps) => (
  <Panel>
    <div className={styles.result}>
      <span className={styles.icon} data-failed={hasFailed} aria-hidden>
        {icon}
      </span>
      <h2>{title}</h2>
      <p>{text}</p>
      {children}
      <div className={styles.ways}>
        {action}
        <ButtonBackgroundColorWidget onClick={() => void replaceAll('HomePage')}>navegar pelo app</ButtonBackgroundColorWidget>
      </div>
    </div>
  </Panel>
)
