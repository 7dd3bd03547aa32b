/*
 * Shows one product of a kit with its prices and a stepper for the quantity. Changes go to the
 * controller, which also supplies the product, so nothing here keeps a quantity of its own.
 * Removal takes two steps: the buttons for it on the card only open the slide, and the product
 * goes when the customer taps "Excluir" there.
 */
import { Minus, Plus, Trash2, X } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import { ProductImage } from '#/core/components/ProductImage'
import { QuantityField } from '#/core/components/QuantityField'
import { SlideAction } from '#/core/components/SlideAction'
import { SlideItem, useSlideControls } from '#/core/components/SlideItem'
import { formatMoney } from '#/core/utils/money'
import type { BusinessPageController } from '#/products/controllers/business/BusinessPageController'
import { openProduct } from '#/products/controllers/openProduct'
import type { BuildBusinessProduct } from '#/products/models/business/BuildBusinessListProducts'
import styles from './ProductBuildBusinessDetailTile.module.css'

type Props = {
  controller: BusinessPageController
  product: BuildBusinessProduct
}

/** A product of a kit. Sliding it to the left shows "Excluir". */
export const ProductBuildBusinessDetailTile = (props: Props) => (
  <SlideItem
    endActions={
      <SlideAction isDestructive onTap={() => props.controller.removeProduct(props.product)}>
        <Trash2 size={22} aria-hidden />
        Excluir
      </SlideAction>
    }
  >
    <Product {...props} />
  </SlideItem>
)

/**
 * Separate from the tile because `useSlideControls` is for components inside `SlideItem`, and the
 * tile is what renders that.
 */
function Product({ controller, product }: Props) {
  // The total is the unit price times the quantity: 3 units at R$ 19,90 show R$ 59,70. A sold-out
  // product keeps its prices and stepper and gets a notice in addition.
  const { idProduct, name, reference, image, isSoldOut, billetPrice, qtdSelected } = product
  const slide = useSlideControls()
  return (
    <article className={styles.card} aria-label={name}>
      <button type="button" className={styles.picture} onClick={() => openProduct(idProduct)}>
        <ProductImage src={image} alt={`Ver ${name}`} />
      </button>
      <div className={styles.words}>
        <h3>{name}</h3>
        <p>Ref.: {reference}</p>
        {isSoldOut && <p className={styles.soldOut}>Produto esgotado: não vai para o carrinho</p>}
      </div>
      {/* for a single unit, the stepper has the button that removes the product */}
      {qtdSelected > 1 && (
        <IconButton label={`Excluir ${name}`} className={styles.close} onClick={() => slide.open()}>
          <X size={20} />
        </IconButton>
      )}
      <div className={styles.foot}>
        <Stepper controller={controller} product={product} />
        <p>
          Vlr. Unitário <b>{formatMoney(billetPrice)}</b>
        </p>
        <p>
          Vlr. Total <b>{formatMoney(billetPrice * qtdSelected)}</b>
        </p>
      </div>
    </article>
  )
}

function Stepper({ controller, product }: Props) {
  const slide = useSlideControls()
  const { name, qtdSelected } = product
  // At one unit, the minus button gives way to the bin, so the stepper's buttons never ask for a
  // quantity below 1: from 2 the customer can go down to 1, and from there only open the slide.
  // The card's own X button is hidden in that case, which avoids two buttons with the same label.
  const isLastUnit = qtdSelected < 2
  return (
    <div className={styles.stepper}>
      {isLastUnit ? (
        <IconButton label={`Excluir ${name}`} onClick={() => slide.open()}>
          <Trash2 size={18} />
        </IconButton>
      ) : (
        <IconButton label="Diminuir a quantidade" onClick={() => controller.setQuantity(product, qtdSelected - 1)}>
          <Minus size={18} />
        </IconButton>
      )}
      <QuantityField quantity={qtdSelected} onSubmit={text => controller.setQuantity(product, Number(text))} />
      <IconButton label="Aumentar a quantidade" onClick={() => controller.setQuantity(product, qtdSelected + 1)}>
        <Plus size={18} />
      </IconButton>
    </div>
  )
}
