/*
 * Draws shelves that don't depend on a customer's own history being shown back to them. Each
 * widget takes the first shelf of one list in the home's controller and renders nothing if that
 * shelf is missing or empty. The content then goes into a `LazyShelf`, either as a `Block` with
 * the products in a `CardProductShowCase`, or as a `Box` that shows a few products and leads to a
 * page with the rest.
 */
import { ProductImage } from '#/core/components/ProductImage'
import { openShelfProduct } from '#/home/controllers/openShelfProduct'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import type { ShowCaseModel } from '#/home/models/ShowCaseModel'
import { Card, CardTitle } from '#/products/components/card/Card'
import { ZunoFromProductCard } from '#/products/components/card/ZunoFromProductCard'
import { push } from '#/routes/stack'
import { Block } from './Block'
import { CardProductShowCase } from './CardProductShowCase'
import { FreeShipping, hasFreeShipping } from './FreeShipping'
import { LazyShelf } from './LazyShelf'
import { ShelfPrices } from './ShelfPrices'
import { SideBySide } from './SideBySide'
import styles from './shelves.module.css'
import { useHomeValue } from './useHomeValue'

/** Shows the first four products of a shelf in a box, with a button that opens the whole shelf. */
export function WidgetShowCase({ isMostPopular = false }: { isMostPopular?: boolean }) {
  // The selector depends on the prop, so one component serves two lists. With 10 products, the
  // grid shows the first 4 and the button of `Box` hands over all 10.
  const [shelf] = useHomeValue(home => (isMostPopular ? home.listMostPopular : home.listFromPrice))
  if (!shelf?.products.length) return null
  return (
    <LazyShelf height={480}>
      {() => (
        <Box shelf={shelf}>
          <ul className={styles.grid}>
            {shelf.products.slice(0, 4).map(product => (
              <li key={product.codProduto} className={styles.cell}>
                <ProductImage src={product.image} alt="" />
                <CardTitle onOpen={() => openShelfProduct(product)}>{product.name}</CardTitle>
              </li>
            ))}
          </ul>
        </Box>
      )}
    </LazyShelf>
  )
}

/**
 * `isFestival` decides two things together: which list is read, and whether the cards show free
 * shipping.
 */
export function WidgetProductShowCase({ typeShowCase }: { typeShowCase: 'bestSellers' | 'freeShippingFestival' }) {
  const isFestival = typeShowCase === 'freeShippingFestival'
  const [shelf] = useHomeValue(home => (isFestival ? home.listFreeShippingFestival : home.listBestSellers))
  if (!shelf?.products.length) return null
  return (
    <LazyShelf height={470}>
      {() => (
        <Block title={shelf.title}>
          <CardProductShowCase products={shelf.products} showFreeShipping={isFestival} />
        </Block>
      )}
    </LazyShelf>
  )
}

/**
 * Rows are keyed by `codProduto`, as in `WidgetShowCase`, so a code must not occur twice among the
 * products of a shelf, or React can mix up the rows.
 */
export function WidgetNew4You() {
  const [shelf] = useHomeValue(home => home.listNew4You)
  if (!shelf?.products.length) return null
  return (
    <LazyShelf height={780}>
      {() => (
        <Box shelf={shelf} seeMoreTitle="Acabou de chegar">
          <ul>
            {shelf.products.slice(0, 4).map(product => (
              <li key={product.codProduto} className={styles.line}>
                <NewProduct product={product} />
              </li>
            ))}
          </ul>
        </Box>
      )}
    </LazyShelf>
  )
}

/**
 * Free shipping and `ZunoFromProductCard` stand outside `SideBySide`, so they span the row above
 * and below the image and text. Each is left out if the product doesn't have it.
 */
function NewProduct({ product }: { product: ProductHomeModel }) {
  return (
    <>
      {hasFreeShipping(product) && <FreeShipping product={product} isFilled />}
      <SideBySide image={product.image}>
        <CardTitle onOpen={() => openShelfProduct(product)}>{product.name}</CardTitle>
        <ShelfPrices product={product} />
      </SideBySide>
      {product.entregaZuno && <ZunoFromProductCard />}
    </>
  )
}

interface BoxProps {
  shelf: ShowCaseModel
  /**
   * The title of the page that the button opens, for shelves whose heading shouldn't be repeated
   * there.
   */
  seeMoreTitle?: string
  children: React.ReactNode
}

/**
 * The default refers to `title`, which works because it is destructured earlier in the same
 * parameter. `products` is passed on whole, whatever part of it `children` shows.
 */
function Box({ shelf: { title, products }, seeMoreTitle = title, children }: BoxProps) {
  return (
    <Card className={styles.box}>
      <h2>{title}</h2>
      {children}
      <button
        type="button"
        className={styles.more}
        onClick={() => push('ShowCaseSeeMorePage', { title: seeMoreTitle, products })}
      >
        Veja mais
      </button>
    </Card>
  )
}
