/*
 * Shows one store with its photos, address, phone, opening hours and a button for its map link.
 * The store arrives complete as a prop, so nothing is loaded here. Empty values in it leave out
 * their row, their line or their part of a text.
 */
import { Clock, Headset, MapPin } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { Carousel } from '#/core/components/Carousel'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { launchUrl } from '#/platform/launchUrl'
import { ComingSoon } from '#/stores/components/StoreCard'
import type { StoreModel } from '#/stores/models/StoreModel'
import styles from './StoreDetailPage.module.css'

/**
 * The row with the hours depends on the weekday hours alone: if they are empty, the Saturday and
 * Sunday hours are not shown either.
 */
export function StoreDetailPage({ store }: { store: StoreModel }) {
  const { photos, city, isComingSoon, street, showPhone, hours, mapsLink } = store
  return (
    <>
      <TopBar title="Nossas Lojas" />
      <main className="cards">
        <Panel title={city} action={isComingSoon && <ComingSoon />}>
          {photos.length > 0 && (
            <Carousel label="Fotos da loja" isEndless>
              {photos.map(photo => (
                <img key={photo} className={styles.photo} alt="" src={photo} />
              ))}
            </Carousel>
          )}
        </Panel>
        <Panel isPadded={false}>
          <ListRow icon={<MapPin size={20} aria-hidden />} title={street} text={<Address store={store} />} />
          {showPhone && <ListRow icon={<Headset size={20} aria-hidden />} title={showPhone} />}
          {hours.weekdays && (
            <ListRow icon={<Clock size={20} aria-hidden />} title={<TodaysHours store={store} />} text={<Hours {...hours} />} />
          )}
        </Panel>
        {mapsLink && <ButtonBackgroundColorWidget onClick={() => launchUrl(mapsLink)}>Ver no mapa</ButtonBackgroundColorWidget>}
      </main>
    </>
  )
}

/**
 * Builds the two lines below the street, which is already the title of the row. Number "100" and
 * neighborhood "Centro" give "100, Centro"; if one is empty, the comma goes with it.
 */
function Address({ store: { number, neighborhood, city, state, zipCode } }: { store: StoreModel }) {
  // The hyphen appears only between two values: "Santos" and "SP" give "Santos-SP", "Santos" alone
  // stays "Santos".
  const cityAndState = city && state ? `${city}-${state}` : city || state
  return (
    <>
      {[number, neighborhood].filter(Boolean).join(', ')}
      <br />
      {cityAndState}
      {zipCode && ` - CEP: ${zipCode}`}
    </>
  )
}

/**
 * On a day without hours the title is the neutral "Horários", while the row still lists the hours
 * of the other days.
 */
const TodaysHours = ({ store: { openingHours } }: { store: StoreModel }) =>
  openingHours ? <span className={styles.open}>Aberto hoje das {openingHours}</span> : 'Horários'

/**
 * The weekday line has no check of its own because the page renders this only if `weekdays` is
 * filled. Saturday and Sunday bring their own line break, so a missing day leaves no blank line.
 */
const Hours = ({ weekdays, saturday, sunday }: StoreModel['hours']) => (
  <>
    Seg à Sex das {weekdays}
    {saturday && (
      <>
        <br />
        Sábados das {saturday}
      </>
    )}
    {sunday && (
      <>
        <br />
        Domingos das {sunday}
      </>
    )}
  </>
)
