import { Check } from 'lucide-react'
import { useState } from 'react'
import { BusyButton } from '#/core/components/BusyButton'
import { ProductImage } from '#/core/components/ProductImage'
import { money } from '#/core/utils/money'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { addCartShowcase } from '#/products/controllers/product/addCartShowcase'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import { push } from '#/routes/stack'
import styles from './CardProductsAnimation.module.css'

/** A recommended product, added with one tap; where a voltage must be chosen its page opens. */
export function CardProductsAnimation({ product }: { product: ProductsCartAnimationModel }) {
  const [isAdded, setAdded] = useState(false)

  function openProduct() {
    MixpanelManager.track('ProductClick', {
      'Categoria do produto': product.category,
      'Marca do produto': product.brand,
      'Nome do produto': product.name,
      'Preço a prazo': product.sellingPrice,
      'Preço a vista': product.price,
      'Sub-categoria do produto': product.subCategory,
      'Codigo do produto': String(product.id),
      'SKU do Produto': null,
      Seller: null,
      'Setor do produto': null,
    })
    void push('ProductDetailPage', { productId: product.id })
  }

  function add() {
    if (isAdded) return
    if (product.volts) return void push('ProductDetailPage', { productId: product.id })
    return addCartShowcase(product).then(setAdded)
  }

  return (
    <article className={styles.card}>
      <button type="button" className={styles.product} onClick={openProduct}>
        <span className={styles.picture}>
          <ProductImage src={product.image} alt="" />
        </span>
        <span className={styles.name}>{product.name}</span>
        <b className={styles.price}>{money(product.price)}</b>
      </button>
      <BusyButton className={styles.add} data-added={isAdded} onClick={add}>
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
