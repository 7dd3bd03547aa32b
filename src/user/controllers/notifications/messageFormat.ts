import { formatDayAndMonth, formatTime, getShopDateParts, parseServerDateTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { NotificationsModel } from '#/user/models/NotificationsModel'

const findOrderCode = (text: string) => /pedido\s+(\d+)/.exec(text)?.[1] ?? ''
const findWebAddress = (text: string) => /(https?:\/\/\S+)/.exec(text)?.[1] ?? ''

const dayLength = 24 * 60 * 60 * 1000

export interface MessagePart {
  text: string
  isHighlighted: boolean
  /** The code of the order that opens when the customer taps this part of the text. */
  order?: string
  /** The web address that opens when the customer taps this part of the text. */
  address?: string
}

/** Splits a message before and after its link. Together, the parts contain the whole `message`. */
export function splitMessageAtLink({ title, message }: NotificationsModel): MessagePart[] {
  const address = findWebAddress(message)
  const messageOrder = findOrderCode(message)
  const order = messageOrder || findOrderCode(title)
  // "Veja o pedido 77 em https://…": the address opens the order
  if (address) return splitAtLink(message, address, getLinkTarget(address, order))
  // "O pedido 77 saiu": the number opens the order
  if (messageOrder) return splitAtLink(message, messageOrder, { order: messageOrder })
  // With the title "Avalie o pedido 77, clique aqui", a tap anywhere on the message opens the order. Only the words "clique aqui"
  // look like a link, if the message contains them.
  const hasLinkInTitle = !!order && /clique aqui/i.test(title)
  if (hasLinkInTitle) return linkWholeMessage(message, order)
  return [{ text: message, isHighlighted: false }]
}

/** True if the message itself contains a link, whatever its title says. */
export const hasOrderOrAddress = ({ message }: NotificationsModel) => !!findOrderCode(message) || !!findWebAddress(message)

function linkWholeMessage(message: string, order: string): MessagePart[] {
  // because of the brackets, `split` also returns the words themselves, as they are written in the message
  const texts = message.split(/(clique aqui)/i).filter(Boolean)
  return texts.map(text => ({ text, isHighlighted: /^clique aqui$/i.test(text), order }))
}

type LinkTarget = Pick<MessagePart, 'order' | 'address'>

function getLinkTarget(address: string, order: string): LinkTarget {
  if (order) return { order }
  // a comma or full stop after the link belongs to the message's sentence, not to the link
  return { address: address.replace(/[.,;:!?)]+$/, '') }
}

/** Splits "O pedido 77 saiu" at the link "77" into "O pedido ", "77" and " saiu". */
function splitAtLink(message: string, link: string, target: LinkTarget) {
  const linkPart: MessagePart = { text: link, isHighlighted: true, ...target }
  const plainParts = message.split(link).map((text): MessagePart => ({ text, isHighlighted: false }))
  // `split` has removed the link: put it back before each part except the first
  const parts = plainParts.flatMap((plainPart, index) => (index === 0 ? [plainPart] : [linkPart, plainPart]))
  return parts.filter(({ text }) => text)
}

/** Returns for example "Hoje às 09:05". Empty if the time can't be read. */
export function formatMessageDateAndTime(createdAt: string, now = new Date(shopNow())) {
  const date = parseServerDateTime(createdAt)
  if (!date) return ''
  // the service's clock may be ahead, so that a message that has just arrived seems to come from the future
  const isFromFuture = date > now
  return `${formatRelativeDay(isFromFuture ? now : date, now)} às ${formatTime(date)}`
}

/** Returns "Hoje", "Ontem", or for example "9 de mai." or "31 de dez. de 2025". */
function formatRelativeDay(date: Date, now: Date) {
  const messageDay = getShopDateParts(date)
  const today = getShopDateParts(now)
  // `day` is only the day of the month, so the time that has passed must be checked too
  const fullDays = Math.floor((now.getTime() - date.getTime()) / dayLength)
  const isToday = fullDays === 0 && messageDay.day === today.day
  if (isToday) return 'Hoje'
  // The store wants "Ontem" only after 24 hours, and only if the day's number is one less than today's. So on the first day of a
  // month, nothing is "Ontem".
  const isYesterday = fullDays === 1 && messageDay.day + 1 === today.day
  if (isYesterday) return 'Ontem'
  // turns "9 de maio" into "9 de mai."
  const monthDay = formatDayAndMonth(date).replace(/(de \w{3}).*/, '$1.')
  return messageDay.year === today.year ? monthDay : `${monthDay} de ${messageDay.year}`
}
