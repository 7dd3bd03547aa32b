import { ShoppingCart } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { buy } from '#/products/controllers/product/buy'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import styles from './BuyButton.module.css'

type Props = {
  controller: ProductDetailController
  onTap?: () => void
}

export function BuyButton({ controller, onTap }: Props) {
  function tap() {
    onTap?.()
    return buy(controller)
  }

  return (
    <ButtonBackgroundColorWidget height={56} className={styles.buy} isBusy={controller.isAddingToCart} onClick={tap}>
      <ShoppingCart size={22} aria-hidden />
      <span>Comprar</span>
    </ButtonBackgroundColorWidget>
  )
}
