import { formatMonthDay, formatTime, getShopDateParts, parseServerDateTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { NotificationsModel } from '#/user/models/NotificationsModel'

const findOrderCode = (text: string) => /pedido\s+(\d+)/.exec(text)?.[1] ?? ''
const findWebAddress = (text: string) => /(https?:\/\/\S+)/.exec(text)?.[1] ?? ''

const linkText = 'Clique aqui'

export interface MessagePart {
  text: string
  isHighlighted: boolean
  /** The code of the order that opens when the customer taps the part. */
  order?: string
  /** The web address that opens when the customer taps the part. */
  address?: string
}

/** Splits a message of the inbox into plain parts and links. Together the parts contain the whole text. */
export function splitMessage({ title, message }: NotificationsModel): MessagePart[] {
  const titleOrder = findOrderCode(title)
  const messageOrder = findOrderCode(message)
  const order = messageOrder || titleOrder
  const address = findWebAddress(message)
  if (address) {
    // punctuation after the address belongs to the sentence
    const addressOnly = address.replace(/[.,;:!?)]+$/, '')
    return splitAtLink(message, address, order ? { order } : { address: addressOnly })
  }
  if (messageOrder) return splitAtLink(message, messageOrder, { order })
  const hasLinkInTitle = title.toLowerCase().includes(linkText.toLowerCase())
  // the whole message opens the order that the title mentions
  if (titleOrder && hasLinkInTitle) return splitAtLink(message, linkText, { order }).map(part => ({ ...part, order }))
  return [{ text: message, isHighlighted: false }]
}

function splitAtLink(message: string, link: string, target: Pick<MessagePart, 'order' | 'address'>) {
  const createPlainPart = (text: string): MessagePart => ({ text, isHighlighted: false })
  const [first = '', ...others] = message.split(link)
  const parts = [
    createPlainPart(first),
    ...others.flatMap(text => [{ text: link, isHighlighted: true, ...target }, createPlainPart(text)]),
  ]
  return parts.filter(({ text }) => text)
}

/** Returns for example "Hoje às 09:05". Empty if the time can't be read. */
export function formatMessageDate(createdAt: string, now = new Date(shopNow())) {
  const date = parseServerDateTime(createdAt)
  if (!date) return ''
  const time = formatTime(date)
  const [created, today] = [getShopDateParts(date), getShopDateParts(now)]
  const fullDays = Math.floor((now.getTime() - date.getTime()) / (24 * 60 * 60 * 1000))
  if (fullDays === 0 && created.day === today.day) return `Hoje às ${time}`
  if (fullDays === 1 && created.day + 1 === today.day) return `Ontem às ${time}`
  const year = created.year === today.year ? '' : ` de ${created.year}`
  // turns "9 de maio" into "9 de mai."
  const monthDay = formatMonthDay(date).replace(/(?<=de ...).*/, '.')
  return `${monthDay}${year} às ${time}`
}
