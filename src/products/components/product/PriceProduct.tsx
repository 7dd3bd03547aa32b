import { ArrowDown, BadgeCheck } from 'lucide-react'
import { Amount } from '#/core/components/Amount'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { formatMoney } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import styles from './PriceProduct.module.css'

type Props = {
  controller: ProductDetailController
  product: ProductDetailModel
}

/** What the product costs, before and now, at once and in instalments. */
export function PriceProduct({ controller, product }: Props) {
  const { isInStock, isLoadingPrice } = controller
  return (
    <div className={styles.prices} aria-busy={isLoadingPrice}>
      <FormerPrice controller={controller} product={product} />
      {(isInStock || !product.outOfLine) && (
        <p className={styles.cash} data-sold-out={!isInStock}>
          <Amount value={product.value} />
        </p>
      )}
      {isInStock && product.percentage > 0 && (
        <p className={styles.discount}>já com {Math.trunc(product.percentage)}% de desconto à vista no boleto ou pix</p>
      )}
      {isInStock && <Instalments product={product} />}
      {isInStock && product.isPma && (
        <p className={styles.pma}>
          <BadgeCheck size={22} aria-hidden />
          Preço à vista em {product.interestFreeInstallmentPaymentQuantity}x{getInterestFreeText(product.installments.at(-1))}
        </p>
      )}
    </div>
  )
}

/** One at most, with what is saved when that is worth a word. */
function FormerPrice({ controller, product }: Props) {
  const { isInStock, showValueOf } = controller
  const { ppl, listPrice, showPriceOf, outOfLine, discountPromotion, priceOf } = product
  if (isInStock && ppl.isOutlet && ppl.active) {
    return (
      <p>
        DE: <s>{formatMoney(ppl.sitePrice)}</s>
      </p>
    )
  }
  if (!showValueOf && (!showPriceOf || outOfLine)) return null
  const saving = showValueOf ? { percent: discountPromotion, amount: priceOf } : undefined
  return <FormerPriceLine price={listPrice} saving={saving} />
}

type FormerPriceLineProps = { price: number; saving?: { percent: number; amount: number } }

const FormerPriceLine = ({ price, saving }: FormerPriceLineProps) => (
  <p className={styles.former}>
    <span>
      DE: <s>{formatMoney(price)}</s>
    </span>
    {saving && (
      <span className={styles.saved}>
        <span>
          <ArrowDown size={12} strokeWidth={3} aria-hidden />
          {Math.trunc(saving.percent)}%
        </span>
        economize {formatMoney(saving.amount)}
      </span>
    )}
  </p>
)

/** Shows the price of a tapped card until its product is loaded, with the former price, so that nothing moves then. */
export function CardPrice({ card }: { card: ProductCardModel }) {
  const { inStock, billetPrice, oldPriceNumber } = card
  const percent = Number(card.discount)
  const isReduced = inStock && percent >= 5 && oldPriceNumber > billetPrice
  return (
    <div className={styles.prices}>
      {isReduced && <FormerPriceLine price={oldPriceNumber} saving={{ percent, amount: oldPriceNumber - billetPrice }} />}
      <p className={styles.cash} data-sold-out={!inStock}>
        <Amount value={billetPrice} />
      </p>
    </div>
  )
}

function Instalments({ product }: { product: ProductDetailModel }) {
  const { marketplace, isPma, interestFreeInstallmentPaymentQuantity: count } = product
  const plan = (
    <>
      <b>
        {count}x de {formatMoney(product.interestFreeInstallmentAmount)}
      </b>
      {getInterestFreeText(product.installments.at(-1))}
    </>
  )
  if (marketplace || isPma) {
    return (
      <>
        <p>{marketplace ? 'à vista no boleto ou em até' : 'à vista no boleto, pix, ou em até'}</p>
        <p>{plan}</p>
      </>
    )
  }
  return (
    <p>
      ou <b>{formatMoney(product.interestFreeSalePrice)}</b> em até {plan}
    </p>
  )
}

export const getInterestFreeText = (plan: InstallmentsModel | undefined) =>
  plan && plan.porcentagemJurosParcela <= 0 ? ' sem juros' : ''
