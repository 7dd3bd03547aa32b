/*
 * Shows a product the customer has bought as one large button that opens its product page.
 */
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import { push } from '#/routes/stack'
import { Stars } from '../product/more/Stars'
import styles from './assessments.module.css'

/**
 * The stars need both `hasStars` and an existing `avaliacao`, so an unrated product shows just its
 * price. The picture's `alt` is empty because the button already contains the name.
 */
export const PurchasedProduct = ({ entry, hasStars }: { entry: PurchasedProductModel; hasStars?: boolean }) => (
  <button
    type="button"
    className={styles.product}
    onClick={() => void push('ProductDetailPage', { productId: entry.codProduto })}
  >
    <ProductImage src={entry.image} alt="" />
    <span>
      {entry.nomeProduto}
      <span className={styles.priceRow}>
        <b className={styles.price}>{formatMoney(entry.preco)}</b>
        {hasStars && entry.avaliacao && <Stars score={entry.avaliacao.nota} size={16} />}
      </span>
    </span>
  </button>
)
