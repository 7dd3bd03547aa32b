import type { ReactNode } from 'react'
import { Panel } from '#/core/components/Panel'
import { formatDeskTime } from '#/user/controllers/tickets/formatDeskTime'
import type { TicketDetail } from '#/user/models/tickets/tickets'
import { StatusChip } from './StatusChip'
import styles from './tickets.module.css'

type Props = {
  ticket: TicketDetail
  /** In place of the ticket's own. */
  status?: string
  children?: ReactNode
}

/** Which ticket a page is about. */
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

/** "10/05/2026 às 14:30"; nothing when the desk gives no time. */
export function TicketTime({ prefix = '', time }: { prefix?: string; time: string }) {
  const shown = formatDeskTime(time)
  return shown ? <small className={styles.time}>{`${prefix}${shown.day} às ${shown.hour}`}</small> : null
}
