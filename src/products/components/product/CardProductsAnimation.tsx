/*
 * Draws a recommendation with two separate tap targets: the picture, name and price open the
 * product's page, and the button below tries to add it to the cart. The products' page gets
 * tracking data only from the first target.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import { BusyButton } from '#/core/components/BusyButton'
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import { openProduct, showVoltageNotice } from '#/products/controllers/openProduct'
import { addCartShowcase } from '#/products/controllers/product/addCartShowcase'
import { toMixpanelRecommendedProduct } from '#/products/controllers/product/productTracking'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import styles from './CardProductsAnimation.module.css'

/** A recommended product. Its button adds it to the cart, or opens its page if the customer must choose a voltage. */
export function CardProductsAnimation({ product }: { product: ProductsCartAnimationModel }) {
  // Belongs to this one card and isn't read from the cart. A card that is mounted anew starts with
  // "Adicionar ao carrinho" again, even if the product is already in the cart.
  const [isAdded, setAdded] = useState(false)

  async function addOrOpenProduct() {
    // The button stays tappable after it says "Adicionado", so this check keeps another tap from
    // adding a second unit.
    if (isAdded) return
    const mustChooseVoltage = !!product.volts
    if (mustChooseVoltage) {
      openProduct(product.id)
      showVoltageNotice()
      return
    }
    // If the result is false, the label stays as it was and the next tap tries again.
    const isInCart = await addCartShowcase(product)
    setAdded(isInCart)
  }

  return (
    <article className={styles.card}>
      <button
        type="button"
        className={styles.product}
        onClick={() => openProduct(product.id, { tapData: toMixpanelRecommendedProduct(product) })}
      >
        <span className={styles.picture}>
          <ProductImage src={product.image} alt="" />
        </span>
        <span className={styles.name}>{product.name}</span>
        <b className={styles.price}>{formatMoney(product.price)}</b>
      </button>
      <BusyButton className={styles.add} onClick={addOrOpenProduct}>
        {isAdded ? (
          <>
            <Check size={14} aria-hidden /> Adicionado
          </>
        ) : (
          'Adicionar ao carrinho'
        )}
      </BusyButton>
    </article>
  )
}
