import { Picture } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { openStoreBanner } from '#/home/controllers/openStoreBanner'
import { Block } from './Block'
import { LazyShelf } from './LazyShelf'
import { Row, RowSkeleton } from './Row'
import { useAreBannersLoading, useHomeValue } from './useHomeValue'
import styles from './WidgetPortifilio.module.css'

/** Round buttons for what the store has besides its products, such as help, financing and its shops. */
export function WidgetPortifilio() {
  const banners = useHomeValue(home => home.listFindInStore)
  const areBannersLoading = useAreBannersLoading()
  if (!banners.length && !areBannersLoading) return null
  return (
    <Block title="Encontre na KVO">
      {/* gives the icons the colour of the theme; a CSS mask would need the permission of the pictures' host (CORS) */}
      <svg className={styles.filters} aria-hidden="true">
        <filter id="tint">
          <feFlood className={styles.tint} />
          <feComposite in2="SourceAlpha" operator="in" />
        </filter>
      </svg>
      <LazyShelf height={120}>
        {() =>
          banners.length ? (
            <Row items={banners}>
              {banner => (
                <button type="button" className={styles.item} onClick={() => openStoreBanner(banner)}>
                  <span className={styles.circle}>
                    <Picture className={styles.icon} alt="" loading="lazy" draggable={false} src={banner.image} />
                  </span>
                  <span className={styles.label}>
                    {splitIntoLines(banner.title).map(line => (
                      <span key={line}>{line}</span>
                    ))}
                  </span>
                </button>
              )}
            </Row>
          ) : (
            <RowSkeleton width={96}>
              <div className={styles.item}>
                <Skeleton height={76} width={76} radius="50%" />
              </div>
            </RowSkeleton>
          )
        }
      </LazyShelf>
    </Block>
  )
}

/** Splits a title of two or three words into two lines. Other titles stay as they are. */
export function splitIntoLines(title: string) {
  // "TOLMA VEXI" is one name, so it stays together
  if (title === 'KVO TOLMA VEXI') return ['KVO', 'TOLMA VEXI']
  const words = title.split(' ')
  if (words.length === 2) return words
  // "CARNÊ E FINANCIAMENTO" becomes "CARNÊ E" and "FINANCIAMENTO"
  if (words.length === 3) return [`${words[0]} ${words[1]}`, words[2]!]
  return [title] // a single word, or a longer title, which wraps by itself
}
