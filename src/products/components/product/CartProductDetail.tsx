import { ShoppingCart } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { IconButton } from '#/core/components/IconButton'
import { push } from '#/routes/stack'
import styles from './CartProductDetail.module.css'

/** The way to the cart, with the number of units in it. */
export function CartProductDetail() {
  const { totalQuantity } = useCheckout()
  return (
    <IconButton
      label={totalQuantity ? `Carrinho, ${totalQuantity} ${totalQuantity === 1 ? 'unidade' : 'unidades'}` : 'Carrinho'}
      onClick={() => void push('CartPage')}
    >
      <ShoppingCart size={22} />
      {totalQuantity > 0 && (
        <span className={styles.badge} data-digits={Math.min(3, String(totalQuantity).length)}>
          {totalQuantity}
        </span>
      )}
    </IconButton>
  )
}
