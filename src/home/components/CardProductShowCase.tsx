/*
 * Draws a row of product cards, each with a picture, name, prices, points and at most one line
 * about delivery. A product with free shipping never gets the Zuno line, even if
 * `showFreeShipping` is off and its own strip is hidden. The discount is rounded down, so 12.9 is
 * passed on as 12.
 */
import { memo } from 'react'
import { Points } from '#/core/components/Points'
import { ProductImage } from '#/core/components/ProductImage'
import { openShelfProduct } from '#/home/controllers/openShelfProduct'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import { Card, CardTitle } from '#/products/components/card/Card'
import { OldPrice } from '#/products/components/card/prices'
import { ZunoFromProductCard } from '#/products/components/card/ZunoFromProductCard'
import styles from './CardProductShowCase.module.css'
import { FreeShipping, hasFreeShipping } from './FreeShipping'
import { Row } from './Row'
import { ShelfPrices } from './ShelfPrices'

/**
 * `memo` compares these props by identity, so a changed list must be a new array: adding to the
 * same one wouldn't redraw the row.
 */
interface Props {
  products: ProductHomeModel[]
  showFreeShipping?: boolean
}

/** The row of product cards that most shelves of the home use. */
export const CardProductShowCase = memo(({ products, showFreeShipping = false }: Props) => (
  <Row items={products} width={260}>
    {product => (
      <Card>
        <ProductImage src={product.image} alt="" ratio={260 / 160} />
        <div className={styles.text}>
          <CardTitle onOpen={() => openShelfProduct(product)}>{product.name}</CardTitle>
          <OldPrice amount={product.precoDe} discount={Math.floor(product.descontoPromocao)} />
          <ShelfPrices product={product} />
          <Points kind="home" points={product.pontosAVista} />
        </div>
        {showFreeShipping && hasFreeShipping(product) && <FreeShipping product={product} />}
        {!hasFreeShipping(product) && product.entregaZuno && <ZunoFromProductCard />}
      </Card>
    )}
  </Row>
))
