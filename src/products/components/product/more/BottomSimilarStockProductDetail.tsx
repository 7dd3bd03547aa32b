/*
 * Draws the alternative's picture, name and button, and leaves it to the parent to decide when
 * they can be used. `MainAlternative` puts this bar into the page through a portal and sets
 * `isShown` from the visibility of its own button. A tap passes the alternative to
 * `openSimilarProduct`.
 */
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ProductImage } from '#/core/components/ProductImage'
import { openSimilarProduct } from '#/products/controllers/product/openSimilarProduct'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import bar from '../BottomBuyProductDetail.module.css'
import styles from './BottomSimilarStockProductDetail.module.css'
import { formatSimilarName } from './SimilarProductStockOutOfLine'

type Props = {
  similarProduct: SimilarProductModel
  /**
   * False doesn't remove the bar: it stays in the document but becomes `inert`, so its button
   * can't be tapped or focused while the main button is in sight.
   */
  isShown: boolean
}

/** A bar at the bottom of the page of a product that can't be bought, with the product that the store recommends instead. */
export const BottomSimilarStockProductDetail = ({ similarProduct, isShown }: Props) => (
  <section className={`${bar.place} ${styles.place}`}>
    <div className={bar.bar} inert={!isShown}>
      <div className={styles.product}>
        <div className={styles.picture}>
          <ProductImage src={similarProduct.image} alt="" />
        </div>
        <div>
          <p className={styles.lead}>Temos outro produto que talvez você possa gostar!</p>
          <p className={styles.name}>{formatSimilarName(similarProduct)}</p>
        </div>
      </div>
      <ButtonBackgroundColorWidget tone="purchase" height={46} onClick={() => openSimilarProduct(similarProduct)}>
        Ver produto
      </ButtonBackgroundColorWidget>
    </div>
  </section>
)
