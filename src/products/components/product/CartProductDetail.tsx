import { ShoppingCart } from 'lucide-react'
import { scope } from '#/appConfig/scope'
import { useNotifier } from '#/core/ChangeNotifier'
import { IconButton } from '#/core/components/IconButton'
import { push } from '#/routes/stack'
import styles from './CartProductDetail.module.css'

/** The way to the cart, with the number of units in it. */
export function CartProductDetail() {
  const { totalQuantity } = useNotifier(scope.checkoutController)
  return (
    <IconButton label={totalQuantity ? `Carrinho, ${totalQuantity} unidades` : 'Carrinho'} onClick={() => void push('CartPage')}>
      <ShoppingCart size={22} />
      {totalQuantity > 0 && (
        <span className={styles.badge} data-digits={Math.min(3, String(totalQuantity).length)}>
          {totalQuantity}
        </span>
      )}
    </IconButton>
  )
}
