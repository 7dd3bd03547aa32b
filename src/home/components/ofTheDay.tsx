/*
 * Draws two shelves that each use only the first entry of their list in the home's controller. The
 * emptiness checks run outside `LazyShelf`, so an empty shelf reserves no height, while the
 * content is built in a function that `LazyShelf` receives.
 */
import { ProductImage } from '#/core/components/ProductImage'
import { useTimeUntilMidnight } from '#/core/components/useTimeUntilMidnight'
import { openShelfProduct } from '#/home/controllers/openShelfProduct'
import { Card } from '#/products/components/card/Card'
import { CardProductShowCase } from './CardProductShowCase'
import { LazyShelf } from './LazyShelf'
import styles from './ofTheDay.module.css'
import { useHomeValue } from './useHomeValue'

/** The offers that end at midnight, with a countdown. */
export function WidgetOffersOfTheDay() {
  const [shelf] = useHomeValue(home => home.listOffersOfTheDay)
  const isLoading = useHomeValue(home => home.isLoading)
  // Covers both a missing shelf and one without products. While the home loads, a placeholder
  // stands here; once `isLoading` is false, nothing is drawn.
  if (!shelf?.products.length) return isLoading && <div className={styles.expected} />
  return (
    <LazyShelf height={460}>
      {() => (
        <>
          <div className={styles.header}>
            <h2>{shelf.title}</h2>
            <span className={styles.line} />
            <Countdown />
          </div>
          <CardProductShowCase products={shelf.products} />
        </>
      )}
    </LazyShelf>
  )
}

/**
 * The time is read here and not in the shelf, so that a tick redraws these three numbers and not
 * the product cards.
 */
function Countdown() {
  const [hours, minutes, seconds] = useTimeUntilMidnight()
  return (
    <div className={styles.counter} role="timer">
      <b>{hours}</b>:<b>{minutes}</b>:<b>{seconds}</b>
    </div>
  )
}

export function WidgetHighlightOfTheDay() {
  const [shelf] = useHomeValue(home => home.listHighlightOfTheDay)
  // Undefined if the list is empty or its first shelf has no products; both cases end in `null`
  // below.
  const product = shelf?.products[0]
  if (!product) return null
  return (
    <LazyShelf height={340}>
      {() => (
        <Card className={styles.highlight}>
          <h2>{shelf.title}</h2>
          <ProductImage src={product.image} alt={product.name} ratio={328 / 220} className={styles.picture} />
          <button type="button" className={styles.call} onClick={() => openShelfProduct(product)}>
            Aproveite
          </button>
        </Card>
      )}
    </LazyShelf>
  )
}
