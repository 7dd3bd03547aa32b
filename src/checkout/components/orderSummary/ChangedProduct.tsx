import type { ChangedProductModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import { BusyButton } from '#/core/components/BusyButton'
import { ProductImage } from '#/core/components/ProductImage'
import styles from './ChangedProduct.module.css'

type Props = {
  product: ChangedProductModel
  /** Shown instead of the number of units that are still available. */
  stockNote?: string
  priceNote?: string
  /** Called if the customer wants to know when the product is available again. */
  onAlert: (product: ChangedProductModel) => unknown
}

/** A product because of which an order was refused, with the reason. */
export function ChangedProduct({ product, stockNote, priceNote, onAlert }: Props) {
  const { title, reference, image, stock } = product
  const isInStock = stock === null || stock > 0
  const content = (
    <>
      <ProductImage src={image} alt="" className={styles.image} />
      <span className={styles.texts}>
        <b className={styles.name}>{title}</b>
        <small>Ref.: {reference}</small>
        {stockNote ? <span>{stockNote}</span> : <AvailableUnits product={product} />}
        {priceNote && <span>{priceNote}</span>}
      </span>
    </>
  )
  if (isInStock) return <div className={styles.row}>{content}</div>
  return (
    <BusyButton className={styles.row} onClick={() => onAlert(product)}>
      {content}
    </BusyButton>
  )
}

/** Tells how many units are left. Shows nothing if the customer wants no more than that. */
function AvailableUnits({ product: { quantity, stockAllowedSale: available } }: Pick<Props, 'product'>) {
  const isEnough = available === null || available >= (quantity ?? Number.POSITIVE_INFINITY)
  if (isEnough) return null
  if (available > 0)
    return (
      <span>
        Ops! só temos {available} {available > 1 ? 'unidades' : 'unidade'} desse produto!
      </span>
    )
  return (
    <>
      <span className={styles.soldOut}>Esgotado! já vendemos todo o estoque!</span>
      <span className={styles.alert}>Avise-me quando chegar</span>
    </>
  )
}
