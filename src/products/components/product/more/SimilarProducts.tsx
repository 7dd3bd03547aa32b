/*
 * Draws a carousel of similar products and leaves it to the caller, through `onOpen`, what a tap
 * on a title does. The heading is drawn even for an empty list, so the caller decides whether the
 * section appears at all.
 */
import { Amount } from '#/core/components/Amount'
import { Carousel } from '#/core/components/Carousel'
import { ProductImage } from '#/core/components/ProductImage'
import { Card, CardTitle } from '#/products/components/card/Card'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { formatInstallments } from './SimilarProductStockOutOfLine'
import styles from './SimilarProducts.module.css'

type Props = {
  similarProducts: SimilarProductModel[]
  onOpen: (similar: SimilarProductModel) => void
}

/**
 * The picture's ratio uses the same 220 as `slideWidth`, so change both together. A product with a
 * stock below 1 gets a label over its picture but can still be opened.
 */
export const SimilarProducts = ({ similarProducts, onOpen }: Props) => (
  <section className={styles.similar}>
    <h2>Veja produtos similares</h2>
    <Carousel label="Produtos similares" slideWidth={220} gap={16} inset={16}>
      {similarProducts.map(similar => (
        <Card key={similar.id}>
          <div className={styles.picture}>
            <ProductImage src={similar.image} alt="" ratio={220 / 164} />
            {similar.stock < 1 && <p className={styles.soldOut}>Ops, já vendemos o estoque</p>}
          </div>
          <div className={styles.words}>
            <CardTitle onOpen={() => onOpen(similar)}>{similar.name}</CardTitle>
            <p className={styles.price}>
              <Amount value={similar.value} />
            </p>
            <p>{formatInstallments(similar)}</p>
          </div>
        </Card>
      ))}
    </Carousel>
  </section>
)
