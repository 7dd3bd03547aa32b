import { ShoppingCart } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { buyProduct } from '#/products/controllers/product/buyProduct'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import styles from './BuyButton.module.css'

type Props = {
  controller: ProductDetailController
  /** Shown until the product is there. */
  cardPrice?: number
  /** Told of every tap, also of those that come while the button is busy. */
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
      onClick={() => buyProduct(controller, cardPrice)}
    >
      <ShoppingCart size={22} aria-hidden />
      <span>Comprar</span>
    </ButtonBackgroundColorWidget>
  )
}
