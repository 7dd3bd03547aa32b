/*
 * Lays out a product's card: picture, name, prices and, depending on stock and list, the offers
 * and the add button. It keeps no state; the caller chooses the price style and passes
 * `onAddToCart` if the product can be bought from the list. A sold-out product keeps its prices
 * but loses the delivery offers and the button.
 */
import { BusyButton } from '#/core/components/BusyButton'
import { ProductImage } from '#/core/components/ProductImage'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { formatMoney } from '#/core/utils/money'
import { openProductFromCard } from '#/products/controllers/card/openProductFromCard'
import { Card, CardTitle } from './Card'
import { FreeShippingAnimation } from './FreeShippingAnimation'
import styles from './GenericProductCard.module.css'
import { CashPrice, OldPrice, PaymentLines } from './prices'
import { ZunoFromProductCard } from './ZunoFromProductCard'

type Props = {
  product: ProductCardModel
  isFirst?: boolean
  /** If true, the card also shows the total of the instalments, and that the cash price is for Pix or a payment slip (boleto). */
  seeMoreStyle?: boolean
  /**
   * Without it, the card has no add button.
   */
  onAddToCart?: () => Promise<void>
}

/**
 * In characters, and inclusive: "Sul e Sudeste" has 13 and is shown, "Sul, Sudeste e Bahia" has 20
 * and is not.
 */
const maxRegionLength = 15

/**
 * The two styles read different fields: `seeMoreStyle` takes the instalment from
 * `installmentValue` and the total from `preco`, the other style takes the instalment from
 * `installmentPaymentValue`.
 */
export function GenericProductCard({ product, isFirst, seeMoreStyle = false, onAddToCart }: Props) {
  const { name, image, inStock, bitFreteGratis, freteGratis, expressDelivery } = product
  // May be missing or 0. The `!!count` below turns both into false, because a bare 0 would be
  // rendered as text.
  const { installmentPaymentQuantity: count } = product
  return (
    <Card className={inStock ? '' : styles.soldOutCard}>
      <div className={styles.picture}>
        <ProductImage src={image} alt="" ratio={1.1} isFirst={isFirst} />
        {inStock && (bitFreteGratis || freteGratis) && <FreeShippingAnimation label={getFreeShippingRegionLabel(product)} />}
      </div>
      <div className={styles.text}>
        <CardTitle className={styles.name} onOpen={() => openProductFromCard(product)}>
          {name}
        </CardTitle>
        <OldPrice amount={product.oldPriceNumber} discount={product.discount} />
        <CashPrice amount={product.billetPrice} />
        {seeMoreStyle ? (
          <PaymentLines count={count ?? 0} value={product.installmentValue} total={product.preco} isPma={product.isPma} />
        ) : (
          <p className={styles.instalments}>
            {!!count && (
              <>
                {count} x <span>{formatMoney(product.installmentPaymentValue)}</span> no cartão
              </>
            )}
          </p>
        )}
      </div>
      {inStock && onAddToCart && (
        <BusyButton className={styles.add} onClick={onAddToCart}>
          <span>Adicionar ao carrinho</span>
        </BusyButton>
      )}
      {!inStock && <p className={styles.soldOut}>Ops, já vendemos o estoque</p>}
      {inStock && expressDelivery && <ZunoFromProductCard shortLabel />}
    </Card>
  )
}

function getFreeShippingRegionLabel({ bitFreteGratis, freeShippingRegion }: ProductCardModel) {
  if (bitFreteGratis) return 'Todo o Brasil'
  // a longer name doesn't fit on the card: with an empty text, the card says only "FRETE GRÁTIS" (free delivery)
  return freeShippingRegion.length <= maxRegionLength ? freeShippingRegion : ''
}
