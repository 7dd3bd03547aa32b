import { useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { SafeHtml } from '#/core/components/SafeHtml'
import { formatDeskTime } from '#/user/controllers/tickets/formatDeskTime'
import { shortenName } from '#/user/controllers/tickets/shortenName'
import type { TicketMessage } from '#/user/models/tickets/tickets'
import styles from './tickets.module.css'

/** What the customer and the store have written, the newest first. */
export function TicketHistory({ messages, customerName }: { messages: TicketMessage[]; customerName: string }) {
  const [opened, setOpened] = useState<string>()
  const shown = [...messages].reverse()
  if (!shown.length) return <p className={styles.text}>Nenhum histórico no momento.</p>
  const panels = shown.map(message => {
    const author = shortenName(message.isOwn ? customerName : message.operator)
    const time = formatDeskTime(message.created)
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
          <SafeHtml html={message.text} />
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
