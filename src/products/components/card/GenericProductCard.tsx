import { ArrowDown } from 'lucide-react'
import { BusyButton } from '#/core/components/BusyButton'
import { ProductImage } from '#/core/components/ProductImage'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { money } from '#/core/utils/money'
import { Card, Name } from './Card'
import { FreeShippingAnimation } from './FreeShippingAnimation'
import styles from './GenericProductCard.module.css'
import { openCard } from './openCard'
import { ZunoFromProductCard } from './ZunoFromProductCard'

type Props = {
  product: ProductCardModel
  isFirst?: boolean
  /** The price lines read like those of the home's shelves. */
  seeMoreStyle?: boolean
  /** None for a card without the button. */
  onAddToCart?: () => Promise<void>
}

/** Longer names of a region don't fit on the strip. */
const longestRegion = 15

export function GenericProductCard({ product, isFirst, seeMoreStyle = false, onAddToCart }: Props) {
  const { name, image, inStock, bitFreteGratis, freteGratis, freeShippingRegion, expressDelivery } = product
  const region = bitFreteGratis ? 'Todo o Brasil' : freeShippingRegion.length <= longestRegion ? freeShippingRegion : ''
  return (
    <Card className={inStock ? '' : styles.soldOutCard}>
      <div className={styles.picture}>
        <ProductImage src={image} alt="" ratio={1.1} isFirst={isFirst} />
        {inStock && (bitFreteGratis || freteGratis) && <FreeShippingAnimation label={region} />}
      </div>
      <div className={styles.text}>
        <Name className={styles.name} onOpen={() => openCard(product)}>
          {name}
        </Name>
        <FormerPrice product={product} />
        <CashPrice amount={product.billetPrice} />
        {seeMoreStyle ? <ShowcaseInstalments product={product} /> : <Instalments product={product} />}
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

type Part = { product: ProductCardModel }

/** Keeps its room when there is none: the prices of neighbours stand on one line. */
function FormerPrice({ product: { oldPriceNumber, discountNumber, discount } }: Part) {
  return (
    <p className={styles.former}>
      {oldPriceNumber > 0 && discountNumber >= 5 && (
        <>
          <s>DE: {money(oldPriceNumber)}</s>
          <span className={styles.discount}>
            <ArrowDown size={11} strokeWidth={3} aria-hidden />
            {discount}%
          </span>
        </>
      )}
    </p>
  )
}

function CashPrice({ amount }: { amount: number }) {
  const [currency, digits] = money(amount).split(' ')
  return (
    <p className={styles.price}>
      <small>{currency}</small> <span>{digits}</span>
    </p>
  )
}

function Instalments({ product: { installmentPaymentQuantity: count, installmentPaymentValue } }: Part) {
  if (!count) return null
  return (
    <p className={styles.instalments}>
      {count} x <span>{money(installmentPaymentValue)}</span> no cartão
    </p>
  )
}

function ShowcaseInstalments({ product: { isPma, installmentPaymentQuantity, installmentValue, preco } }: Part) {
  const count = installmentPaymentQuantity ?? 0
  const value = <b>{money(installmentValue)}</b>
  const times = (
    <>
      <b>{count}x</b> de {value}
    </>
  )
  if (isPma && count === 1) return <p className={styles.instalments}>à vista sem juros no cartão</p>
  if (isPma) return <p className={styles.instalments}>à vista ou em {count > 1 ? times : value} sem juros no cartão</p>
  return (
    <>
      <p className={styles.cash}>
        à vista no <b>Pix</b> ou no <b>Boleto</b>
      </p>
      <p className={styles.instalments}>
        ou{' '}
        {count < 2 ? (
          value
        ) : (
          <>
            <b>{money(preco)}</b> em {times}
          </>
        )}{' '}
        sem juros no cartão
      </p>
    </>
  )
}
