import type { ReactNode } from 'react'
import { Panel } from '#/core/components/Panel'
import { formatDayAndHour } from '#/user/controllers/tickets/formatDayAndHour'
import type { TicketDetail } from '#/user/models/tickets/tickets'
import { StatusChip } from './StatusChip'
import styles from './tickets.module.css'

type Props = {
  ticket: TicketDetail
  /** Shown instead of the ticket's current status. */
  status?: string
  children?: ReactNode
}

/** The card at the top of a ticket's pages, with its status and subject. */
export const TicketHead = ({ ticket, status = ticket.status, children }: Props) => (
  <Panel>
    <div className={styles.head}>
      <StatusChip status={status} />
      <TicketTime prefix="Criado em " time={ticket.updated} />
    </div>
    <p className={styles.subject}>
      <b>Assunto: </b>
      {ticket.subject}
    </p>
    {children}
  </Panel>
)

/** Shows a time of the service desk as "10/05/2026 às 14:30". Shows nothing if the time is missing or invalid. */
export function TicketTime({ prefix = '', time }: { prefix?: string; time: string }) {
  const formatted = formatDayAndHour(time)
  if (!formatted) return null
  return <small className={styles.time}>{`${prefix}${formatted.day} às ${formatted.hour}`}</small>
}
