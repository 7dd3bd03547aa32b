import { ShoppingCart } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { addToCartWhenLoaded } from '#/products/controllers/product/addToCartWhenLoaded'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import styles from './BuyButton.module.css'

type Props = {
  controller: ProductDetailController
  /** The price from the tapped product card. The page shows it until the product is loaded. */
  cardPrice?: number
  /** Called on every tap, also while the button is busy. */
  onTap?: () => void
}

export function BuyButton({ controller, cardPrice, onTap }: Props) {
  return (
    <ButtonBackgroundColorWidget
      height={56}
      tone="purchase"
      className={styles.buy}
      isBusy={controller.isAddingToCart}
      onClickCapture={onTap}
      onClick={() => addToCartWhenLoaded(controller, cardPrice)}
    >
      <ShoppingCart size={22} aria-hidden />
      <span>Comprar</span>
    </ButtonBackgroundColorWidget>
  )
}
