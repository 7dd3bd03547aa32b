/*
 * Turns the messages into expandable panels, each headed by a short author name and, if it can be
 * formatted, the time. Links are kept only in messages that aren't the customer's own.
 */
import { useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { SafeHtml } from '#/core/components/SafeHtml'
import { formatDayAndHour } from '#/user/controllers/tickets/formatDayAndHour'
import { shortenName } from '#/user/controllers/tickets/shortenName'
import type { TicketMessage } from '#/user/models/tickets/tickets'
import styles from './tickets.module.css'

/** The messages between the customer and the store, the newest first. */
export function TicketHistory({ messages, customerName }: { messages: TicketMessage[]; customerName: string }) {
  // An id, not a position, so the same message stays open when a newer one shifts the list.
  // Opening another message closes this one.
  const [openId, setOpenId] = useState<string>()
  // Copied first, because `reverse` changes an array in place and this one belongs to the caller.
  const newestFirst = [...messages].reverse()
  if (!newestFirst.length) return <p className={styles.text}>Nenhum histórico no momento.</p>
  const panels = newestFirst.map(message => {
    const author = shortenName(message.isOwn ? customerName : message.operator)
    const time = formatDayAndHour(message.created)
    return {
      isOpen: message.id === openId,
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
          <SafeHtml html={message.text} keepsLinks={!message.isOwn} />
        </div>
      ),
    }
  })
  // `position` counts within `newestFirst`, so the panels must keep its order.
  return (
    <ExpansionPanelList
      panels={panels}
      onExpansion={(position, wasOpen) => setOpenId(wasOpen ? undefined : newestFirst[position]!.id)}
    />
  )
}
