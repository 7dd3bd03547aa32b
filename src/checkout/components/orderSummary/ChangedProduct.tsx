import type { ChangedProductModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { BusyButton } from '#/core/components/BusyButton'
import { ProductImage } from '#/core/components/ProductImage'
import styles from './ChangedProduct.module.css'

type Props = {
  product: ChangedProductModel
  /** In place of what the shop may still sell. */
  stockNote?: string
  priceNote?: string
  /** The customer wants to hear when it is back. */
  onAlert: (product: ChangedProductModel) => unknown
}

/** A product of a refused order, and what is wrong with it. */
export function ChangedProduct({ product, stockNote, priceNote, onAlert }: Props) {
  const { title, reference, image, stock, quantity, stockAllowedSale: allowed } = product
  const isShort = allowed !== null && allowed < (quantity ?? Number.POSITIVE_INFINITY)
  const content = (
    <>
      <ProductImage src={image} alt="" className={styles.image} />
      <span className={styles.texts}>
        <b className={styles.name}>{title}</b>
        <small>Ref.: {reference}</small>
        {stockNote ? (
          <span>{stockNote}</span>
        ) : (
          isShort &&
          (allowed > 0 ? (
            <span>
              Ops! só temos {allowed} {allowed > 1 ? 'unidades' : 'unidade'} desse produto!
            </span>
          ) : (
            <>
              <span className={styles.soldOut}>Esgotado! já vendemos todo o estoque!</span>
              <span className={styles.alert}>Avise-me quando chegar</span>
            </>
          ))
        )}
        {priceNote && <span>{priceNote}</span>}
      </span>
    </>
  )
  if (stock === null || stock > 0) return <div className={styles.row}>{content}</div>
  return (
    <BusyButton className={styles.row} onClick={() => onAlert(product)}>
      {content}
    </BusyButton>
  )
}
