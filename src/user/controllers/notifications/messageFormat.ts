import { formatMonthDay, formatTime, parseServerTime, shopDateParts } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { NotificationsModel } from '#/user/models/NotificationsModel'

// What can be tapped in a message of the inbox, and how its date reads.

const findOrderCode = (text: string) => /pedido\s+(\d+)/.exec(text)?.[1] ?? ''
const findWebAddress = (text: string) => /(https?:\/\/\S+)/.exec(text)?.[1] ?? ''

const linkText = 'Clique aqui'

export interface MessagePart {
  text: string
  isHighlighted: boolean
  /** The order that a tap shows. */
  order?: string
  /** The web address that a tap opens. */
  address?: string
}

/** The message in pieces; put together they read as it does. */
export function splitMessage({ title, message }: NotificationsModel): MessagePart[] {
  const titleOrder = findOrderCode(title)
  const order = findOrderCode(message) || titleOrder
  const address = findWebAddress(message)
  // the sentence that an address ends goes on to its full stop
  if (address) return splitAtLink(message, address, order ? { order } : { address: address.replace(/[.,;:!?)]+$/, '') })
  if (findOrderCode(message)) return splitAtLink(message, order, { order })
  if (titleOrder && title.toLowerCase().includes(linkText.toLowerCase()))
    return splitAtLink(message, linkText, { order }).map(part => ({ ...part, order }))
  return [{ text: message, isHighlighted: false }]
}

function splitAtLink(message: string, found: string, target: Pick<MessagePart, 'order' | 'address'>): MessagePart[] {
  const [first = '', ...rest] = message.split(found)
  const plain = (text: string) => ({ text, isHighlighted: false })
  return [plain(first), ...rest.flatMap(text => [{ text: found, isHighlighted: true, ...target }, plain(text)])].filter(
    ({ text }) => text,
  )
}

/** "Hoje às 09:05"; empty without a readable time. */
export function formatMessageDate(createdAt: string, now = new Date(shopNow())) {
  const date = parseServerTime(createdAt)
  if (!date) return ''
  const time = formatTime(date)
  const [written, today] = [shopDateParts(date), shopDateParts(now)]
  const days = Math.floor((now.getTime() - date.getTime()) / (24 * 60 * 60 * 1000))
  if (days === 0 && written.day === today.day) return `Hoje às ${time}`
  if (days === 1 && written.day + 1 === today.day) return `Ontem às ${time}`
  const year = written.year === today.year ? '' : ` de ${written.year}`
  return `${formatMonthDay(date).replace(/(?<=de ...).*/, '.')}${year} às ${time}`
}
