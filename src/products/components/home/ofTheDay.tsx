/*
 * Draws two daily blocks from the home store: a shelf of offers under a countdown, and a single
 * highlighted product. Both use only the first shelf of their list and mount their content through
 * WhenNear, so the countdown doesn't start ticking until the customer comes near it.
 */
import { Fragment } from 'react'
import { ProductImage } from '#/core/components/ProductImage'
import { WidgetTimer } from '#/core/components/WidgetTimer'
import { Card } from '#/products/components/card/Card'
import { openShelfProduct } from '#/products/controllers/home/openShelfProduct'
import { CardProductShowCase } from './CardProductShowCase'
import styles from './ofTheDay.module.css'
import { useHome } from './useHome'
import { WhenNear } from './WhenNear'

/** Offers that end at midnight, and how long that is. */
export function WidgetOffersOfTheDay() {
  // An empty list leaves shelf undefined, which the optional chaining below treats like a shelf
  // without products.
  const [shelf] = useHome(home => home.listOffersOfTheDay)
  const isLoading = useHome(home => home.isLoading)
  // Holds the room while loading. Afterwards this returns false, for which React draws nothing.
  if (!shelf?.products.length) return isLoading && <div className={styles.expected} />
  return (
    <WhenNear height={460}>
      {() => (
        <>
          <div className={styles.header}>
            <h2>{shelf.title}</h2>
            <span className={styles.line} />
            <div className={styles.counter} role="timer">
              <WidgetTimer>
                {([hours, minutes, seconds]) =>
                  [hours, minutes, seconds].map((value, place) => (
                    // biome-ignore lint/suspicious/noArrayIndexKey: hours, minutes, seconds
                    <Fragment key={place}>
                      {place > 0 && ':'}
                      <b>{String(value).padStart(2, '0')}</b>
                    </Fragment>
                  ))
                }
              </WidgetTimer>
            </div>
          </div>
          <CardProductShowCase products={shelf.products} />
        </>
      )}
    </WhenNear>
  )
}

/**
 * Unlike the offers above, this keeps no room while loading: the block appears once its product is
 * there. Further products on the shelf are ignored. The tap target is the "Aproveite" button,
 * since this card has no Name.
 */
export function WidgetHighlightOfTheDay() {
  const [shelf] = useHome(home => home.listHighlightOfTheDay)
  // Undefined both without a shelf and with an empty one. A product therefore proves that the
  // shelf exists, and its title can be read below without another check.
  const product = shelf?.products[0]
  if (!product) return null
  return (
    <WhenNear height={340}>
      {() => (
        <Card className={styles.highlight}>
          <h2>{shelf.title}</h2>
          <ProductImage src={product.image} alt={product.name} ratio={328 / 220} className={styles.picture} />
          <button type="button" className={styles.call} onClick={() => openShelfProduct(product)}>
            Aproveite
          </button>
        </Card>
      )}
    </WhenNear>
  )
}
