import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import styles from './ServiceProduct.module.css'

/** Shows a product of a delivery. If the customer has chosen it, a badge shows how many units. */
export function ServiceProduct({ product }: { product: AutoAtendimentoProduto }) {
  const { name, picture, quantity, chosenQuantity, price } = product
  return (
    <>
      <span className={styles.picture}>
        <ProductImage src={picture} alt="" />
        {!!chosenQuantity && <span className={styles.badge}>{chosenQuantity}</span>}
      </span>
      <span className={styles.texts}>
        <span className={styles.name}>{name}</span>
        <small>
          {quantity} {quantity < 2 ? 'unidade' : 'unidades'} - {formatMoney(price * (chosenQuantity || quantity))}
        </small>
      </span>
    </>
  )
}
