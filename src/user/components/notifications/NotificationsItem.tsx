import { ChevronRight, Mail, MailOpen, QrCode, Trash2 } from 'lucide-react'
import { memo, useState } from 'react'
import { SlideAction } from '#/core/components/SlideAction'
import { SlideItem } from '#/core/components/SlideItem'
import { launchUrl } from '#/platform/launchUrl'
import { buildPageAddress } from '#/routes/address'
import { push } from '#/routes/stack'
import {
  formatMessageDateAndTime,
  hasOrderOrAddress,
  type MessagePart,
  splitMessageAtLink,
} from '#/user/controllers/notifications/messageFormat'
import type { NotificationsController } from '#/user/controllers/notifications/NotificationsController'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import styles from './NotificationsItem.module.css'

type Props = { notification: NotificationsModel; controller: NotificationsController }

/** A message of the inbox. It shows one line of text until the customer taps "Ver mais". */
export const NotificationsItem = memo(({ notification, controller }: Props) => {
  const { title, readed, imgProduct, createdAt } = notification
  const [isOpen, setOpen] = useState(false)
  const parts = splitMessageAtLink(notification)
  const openRecord = getOpenAction(notification)
  const MailIcon = isOpen || readed ? MailOpen : Mail
  const Icon = imgProduct ? QrCode : MailIcon

  function toggleTextAndMarkAsRead() {
    const isOpening = !isOpen
    setOpen(isOpening)
    if (isOpening) void controller.markAsRead(notification)
  }

  return (
    <li className={styles.item}>
      <SlideItem
        endActions={
          <SlideAction
            isDestructive
            onTap={slide => {
              slide.close()
              return controller.delete(notification)
            }}
          >
            <Trash2 size={22} aria-hidden />
            Excluir
          </SlideAction>
        }
      >
        <article className={styles.row} data-unread={!readed}>
          <Icon size={24} aria-hidden />
          <div className={styles.texts}>
            <h2>
              {openRecord ? (
                <button type="button" className={styles.title} onClick={openRecord}>
                  {title}
                  <ChevronRight size={20} aria-hidden />
                </button>
              ) : (
                title
              )}
            </h2>
            <p className={styles.message} data-open={isOpen}>
              {parts.map((part, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: the parts never change their places
                <Part key={index} part={part} />
              ))}
            </p>
            {isOpen && imgProduct && !hasOrderOrAddress(notification) && (
              <img className={styles.picture} src={imgProduct} alt="" />
            )}
            <div className={styles.foot}>
              <span>{formatMessageDateAndTime(createdAt)}</span>
              <button type="button" aria-expanded={isOpen} onClick={toggleTextAndMarkAsRead}>
                {isOpen ? 'Ver menos' : 'Ver mais'}
              </button>
            </div>
          </div>
        </article>
      </SlideItem>
    </li>
  )
})

function Part({ part: { text, isHighlighted, order, address } }: { part: MessagePart }) {
  if (!order && !address) return text
  const href = address ?? buildPageAddress('OrdersPage', { orderCode: order })
  return (
    // a link, because the text of a button doesn't wrap together with the text around it
    <a
      href={href}
      className={styles.part}
      data-highlighted={isHighlighted}
      onClick={event => {
        event.preventDefault()
        if (address) launchUrl(address)
        else void push('OrdersPage', { orderCode: order })
      }}
    >
      {text}
    </a>
  )
}

/** Returns what a tap on the title does, or undefined if the message is about nothing that can be opened. */
function getOpenAction({ idProduct, title, link }: NotificationsModel) {
  const isAboutProduct = /^\d+$/.test(idProduct)
  if (isAboutProduct) return () => void push('ProductDetailPage', { productId: Number(idProduct) })
  const isAboutVideoCall = title === 'Agendamento Online'
  // `id` is the product that the customer wants to talk about in a video call: "000" stands for none
  if (isAboutVideoCall) return () => void push('MyShedulesPage', { id: '000' })
  if (link) return () => launchUrl(link)
}
