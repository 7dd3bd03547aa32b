/*
 * Shows the cart button with a badge that counts units, not different products: two of one item
 * and one of another give 3.
 */
import { ShoppingCart } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { IconButton } from '#/core/components/IconButton'
import { push } from '#/routes/stack'
import styles from './CartProductDetail.module.css'

/** The button that opens the cart, with the number of units in it. */
export function CartProductDetail() {
  const { totalQuantity } = useCheckout()
  // Read out as "Carrinho, 1 unidade" or "Carrinho, 2 unidades". For an empty cart both this text
  // and the badge are left out. The badge's `data-digits` stops at 3, so 12 gives 2 and 1500 gives
  // 3.
  const unitsText = `${totalQuantity} ${totalQuantity === 1 ? 'unidade' : 'unidades'}`
  return (
    <IconButton label={totalQuantity ? `Carrinho, ${unitsText}` : 'Carrinho'} onClick={() => void push('CartPage')}>
      <ShoppingCart size={22} />
      {totalQuantity > 0 && (
        <span className={styles.badge} data-digits={Math.min(3, String(totalQuantity).length)}>
          {totalQuantity}
        </span>
      )}
    </IconButton>
  )
}
