/*
 * Shows the offers that the controller has loaded, as a list in which an active offer is a button
 * and any other is plain text with its status. Taps go back to the controller, which counts them
 * and opens the product.
 */
import { ChevronDown } from 'lucide-react'
import { Skeleton } from '#/core/components/Skeleton'
import type { LivePageController } from '#/live/controllers/LivePageController'
import type { LiveOfferModel } from '#/live/models/LiveOfferModel'
import styles from './live.module.css'

/** The offers of a live sale. A product can be opened only while its offer is active. */
export function WidgetShowProducts({ controller }: { controller: LivePageController }) {
  // The controller cuts this list to the sale's limit: with 5 offers and a limit of 2, two are
  // shown. Its getter is undefined only while offers is, so the default never reaches the list
  // below.
  const { offers, shownOffers = [] } = controller
  if (!offers) return <Skeleton height={177} />
  // Undefined means still loading, but an empty list means there is nothing to announce, so the
  // heading goes too.
  if (!offers.length) return null
  return (
    <section>
      <h2 className={styles.title}>
        <ChevronDown size={20} aria-hidden />
        Veja as promoções que teremos para hoje
        <ChevronDown size={20} aria-hidden />
      </h2>
      <ul className={styles.offers}>
        {shownOffers.map(offer => (
          <li key={offer.id}>
            <Offer offer={offer} onOpen={() => controller.openOffer(offer)} />
          </li>
        ))}
      </ul>
    </section>
  )
}

function Offer({ offer, onOpen }: { offer: LiveOfferModel; onOpen: () => void }) {
  const { image, title, subTitle, reference, isActive, hasEnded, priceBefore, price } = offer
  const description = (
    <>
      <img alt="" loading="lazy" src={image} />
      <span className={styles.texts}>
        <b>{title}</b>
        <small>{subTitle}</small>
        <small>{reference}</small>
      </span>
    </>
  )
  // This is tested before hasEnded, so an offer with both flags set can still be opened.
  if (!isActive) {
    return (
      <div className={styles.offer}>
        {description}
        <span className={styles.waiting} data-has-ended={hasEnded}>
          {hasEnded ? 'Oferta encerrada' : 'Esta oferta estará ativa em breve'}
        </span>
      </div>
    )
  }
  return (
    <button type="button" className={styles.offer} onClick={onOpen}>
      {description}
      <span>
        <s>{priceBefore}</s>
        <b>{price}</b>
      </span>
      <span className={styles.active}>
        Oferta ativa
        <span className={styles.buy}>Confira</span>
      </span>
    </button>
  )
}
