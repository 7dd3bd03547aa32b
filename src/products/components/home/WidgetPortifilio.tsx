/*
 * Shows round picture buttons for the store's other places, with labels broken into at most two
 * lines by inLines. The block appears if there are banners or they are still expected. Its colour
 * filter is defined outside WhenNear, so it is in the page before the first icon is drawn. The
 * filter floods the icon's opaque parts with one colour and leaves the rest transparent.
 */
import { Skeleton } from '#/core/components/Skeleton'
import { openStorePlace } from '#/products/controllers/home/openStorePlace'
import { Block } from './Block'
import { ExpectedRow, Row } from './Row'
import { useAreBannersExpected, useHome } from './useHome'
import { WhenNear } from './WhenNear'
import styles from './WidgetPortifilio.module.css'

/** Round buttons to what the store has beside its products. */
export function WidgetPortifilio() {
  const banners = useHome(home => home.listFindInStore)
  const areExpected = useAreBannersExpected()
  // While banners are expected, the title and the reserved room of 120 pixels are already there,
  // so later blocks don't move when the buttons arrive.
  if (!banners.length && !areExpected) return null
  return (
    <Block title="Encontre na KVO">
      {/* drawings of one colour, which the theme changes: as a mask they would need their host's leave */}
      <svg className={styles.filters} aria-hidden="true">
        <filter id="tint">
          <feFlood className={styles.tint} />
          <feComposite in2="SourceAlpha" operator="in" />
        </filter>
      </svg>
      <WhenNear height={120}>
        {() =>
          banners.length ? (
            <Row items={banners}>
              {banner => (
                <button type="button" className={styles.item} onClick={() => openStorePlace(banner)}>
                  <span className={styles.circle}>
                    <img className={styles.icon} alt="" loading="lazy" draggable={false} src={banner.image} />
                  </span>
                  <span className={styles.label}>
                    {inLines(banner.title).map(line => (
                      <span key={line}>{line}</span>
                    ))}
                  </span>
                </button>
              )}
            </Row>
          ) : (
            <ExpectedRow width={96}>
              <div className={styles.item}>
                <Skeleton height={76} width={76} radius="50%" />
              </div>
            </ExpectedRow>
          )
        }
      </WhenNear>
    </Block>
  )
}

/** "CARNÊ E FINANCIAMENTO" stands in two lines: "CARNÊ E", "FINANCIAMENTO". */
export function inLines(title: string) {
  // Splits at each single space, so two spaces in a row yield an empty word that counts too.
  const words = title.split(' ')
  // One word can't be broken, and four or more stay together as one entry, as "TUDO PARA A
  // OFICINA" does.
  if (words.length < 2 || words.length > 3) return [title]
  // The number of words in the first line. Two words break after the first, three after the
  // second, except for the named title, which keeps its last two words together.
  const first = words.length === 2 || title.includes('KVO TOLMA VEXI') ? 1 : 2
  return [words.slice(0, first).join(' '), words.slice(first).join(' ')]
}
