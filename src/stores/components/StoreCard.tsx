/*
 * Shows a store's photo, address and opening hours, with buttons for the map and the detail page.
 * The card doesn't keep the selection itself: `onSelect` reports the tap, and `isSelected` comes
 * back from the parent.
 */
import { MapPin } from 'lucide-react'
import { useState } from 'react'
import { push } from '#/routes/stack'
import type { StoreModel } from '#/stores/models/StoreModel'
import styles from './StoreCard.module.css'

type Props = { store: StoreModel; isSelected: boolean; onSelect: () => void }

export function StoreCard({ store, isSelected, onSelect }: Props) {
  // `position` may be missing, and then the card has no map button, as there would be no place to
  // show.
  const { name, street, neighborhood, city, state, isComingSoon, openingHours, position, photos } = store
  return (
    <article className={styles.card} data-is-selected={isSelected}>
      <div className={styles.facts}>
        <Photo src={photos[0]} />
        <h2>{name}</h2>
        <p>{`${street}, ${neighborhood}, ${city}-${state}`}</p>
        {isComingSoon && <ComingSoon />}
        {openingHours && <p className={styles.open}>Aberto das {openingHours}</p>}
      </div>
      <div className={styles.buttons}>
        {position && (
          <button type="button" onClick={onSelect}>
            <MapPin size={16} aria-hidden />
            Ver no mapa
          </button>
        )}
        <button type="button" onClick={() => void push('StoreDetailPage', { store })}>
          Mais detalhes
        </button>
      </div>
    </article>
  )
}

export const ComingSoon = () => <span className={styles.soon}>Em breve</span>

function Photo({ src }: { src?: string }) {
  // Starts as failed if there is no address. A store with an empty `photos` list passes
  // `photos[0]`, which is undefined, so the message appears at once, without waiting for an
  // `onError` that wouldn't come.
  const [hasFailed, setFailed] = useState(!src)
  return (
    <div className={styles.photo}>
      {hasFailed ? 'Falha ao carregar imagem' : <img alt="" loading="lazy" onError={() => setFailed(true)} src={src} />}
    </div>
  )
}
