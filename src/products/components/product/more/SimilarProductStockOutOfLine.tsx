/*
 * Draws one suggested product with its picture, price and instalments, and a button that opens it
 * through `openSimilarProduct`. A row about Kudora points follows if the product earns any, and
 * leads to the `KudoraRegulation` page. The two formatting functions at the end are exported;
 * `SimilarProducts` uses `formatInstallments` for its cards, so a change to that text shows in
 * both places.
 */
import { Smile } from 'lucide-react'
import type { Ref } from 'react'
import { Amount } from '#/core/components/Amount'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney, formatPoints } from '#/core/utils/money'
import { openSimilarProduct } from '#/products/controllers/product/openSimilarProduct'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { push } from '#/routes/stack'
import { Block } from '../Block'
import styles from './SimilarProductStockOutOfLine.module.css'

/**
 * `ref` is read like any other prop, without `forwardRef`, and goes to the `div` around the
 * button, not to the button itself.
 */
type Props = {
  similarProduct: SimilarProductModel
  /** Gets the element around the button "Ver produto", so that the page can tell whether the button is visible. */
  ref: Ref<HTMLDivElement>
}

/** The store's first suggestion for replacing a product that can't be bought. */
export const SimilarProductStockOutOfLine = ({ similarProduct, ref }: Props) => (
  <Block className={styles.offer}>
    <h2 className={styles.heading}>
      <Smile size={20} aria-hidden />
      Temos outro produto você pode gostar!
    </h2>
    <div className={styles.product}>
      <div className={styles.picture}>
        <ProductImage src={similarProduct.image} alt="" />
      </div>
      <div className={styles.words}>
        <p className={styles.name}>{formatSimilarName(similarProduct)}</p>
        <p className={styles.price}>
          <Amount value={similarProduct.value} />
        </p>
        <p>{formatInstallments(similarProduct)}</p>
      </div>
    </div>
    <div ref={ref}>
      <ButtonBackgroundColorWidget tone="purchase" height={46} onClick={() => openSimilarProduct(similarProduct)}>
        Ver produto
      </ButtonBackgroundColorWidget>
    </div>
    {similarProduct.points > 0 && (
      <button type="button" className={styles.points} onClick={() => void push('KudoraRegulation')}>
        <KudoraMark size={18} />
        <span>
          Ganhe <b>{formatPoints(similarProduct.points)}</b> Kudora.
        </span>
      </button>
    )}
  </Block>
)

/**
 * Empty parts are dropped before joining, so no dash is left over: "Mesa" and "M20" give "Mesa -
 * M20", while "Mesa" without a model stays "Mesa".
 */
export const formatSimilarName = ({ name, model }: SimilarProductModel) => [name, model].filter(Boolean).join(' - ')

/**
 * `installmentValue` is the amount of one instalment and is not divided here: a count of 10 and a
 * value of 50 read as 10 times 50, not as 50 in total.
 */
export const formatInstallments = ({ installmentCount, installmentValue }: SimilarProductModel) =>
  `${installmentCount}x de ${formatMoney(installmentValue)} no cartão`
