import { useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { ForeignHtml } from '#/core/components/ForeignHtml'
import { deskTime } from '#/user/controllers/tickets/deskTime'
import { shortName } from '#/user/controllers/tickets/shortName'
import type { TicketMessage } from '#/user/models/tickets/tickets'
import styles from './tickets.module.css'

/** What the customer and the store have written, the newest first. */
export function TicketHistory({ messages, customerName }: { messages: TicketMessage[]; customerName: string }) {
  const [opened, setOpened] = useState<string>()
  const shown = [...messages].reverse()
  if (!shown.length) return <p className={styles.text}>Nenhum histórico no momento.</p>
  const panels = shown.map(message => {
    const author = shortName(message.isOwn ? customerName : message.operator)
    const time = deskTime(message.created)
    return {
      isOpen: message.id === opened,
      header: (
        <span className={styles.author}>
          <span className={styles.avatar} data-is-own={message.isOwn} aria-hidden>
            {author.charAt(0)}
          </span>
          <span>
            {author}
            {time && <small>{`${time.day} - ${time.hour}`}</small>}
          </span>
        </span>
      ),
      body: (
        <div className={styles.text}>
          <ForeignHtml html={message.text} />
        </div>
      ),
    }
  })
  return (
    <ExpansionPanelList
      panels={panels}
      onExpansion={(position, wasOpen) => setOpened(wasOpen ? undefined : shown[position]!.id)}
    />
  )
}
