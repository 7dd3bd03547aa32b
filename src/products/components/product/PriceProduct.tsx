/*
 * Turns the prices of a product, or of the card that led to it, into lines of text. The controller
 * tells whether the product is in stock and whether a saving is worth showing, and the product
 * supplies the amounts. The former price is chosen first, the cash price follows, and the discount
 * for cash and the instalments appear only while the product is in stock. Product and card share
 * the line for the former price, so it looks the same before and after loading.
 */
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
  /**
   * Passed separately because the controller's own product can still be undefined, while the
   * prices need a loaded one.
   */
  product: ProductDetailModel
}

/** The prices of a product: the former price, the cash price and the instalments. */
export function PriceProduct({ controller, product }: Props) {
  // While a price is loading, the present lines stay and are only marked as busy.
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

/** The crossed-out price: the list price or, for an outlet offer, the price without that offer. */
function FormerPrice({ controller, product }: Props) {
  const { isInStock, showValueOf: isSavingShown } = controller
  const { ppl, listPrice, showPriceOf, outOfLine, discountPromotion, priceOf } = product
  const isOutletOffer = isInStock && ppl.isOutlet && ppl.active
  // Comes before the list price, so an outlet offer with a 12% discount still shows only its site
  // price, without a saving. Once it is sold out, the rules for the list price below apply.
  if (isOutletOffer) {
    return (
      <p>
        DE: <s>{formatMoney(ppl.sitePrice)}</s>
      </p>
    )
  }
  // A saving brings the list price with it even if `showPriceOf` is false. `showPriceOf` alone
  // gives the crossed-out price without a percentage, and has no effect on a product that is out
  // of line.
  const isListPriceShown = isSavingShown || (showPriceOf && !outOfLine)
  if (!isListPriceShown) return null
  const saving = isSavingShown ? { percent: discountPromotion, amount: priceOf } : undefined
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

/** The prices from the tapped card, shown until the product is loaded. */
export function CardPrice({ card }: { card: ProductCardModel }) {
  const { inStock, billetPrice, oldPriceNumber } = card
  // An empty discount becomes 0 and a text that isn't a number becomes NaN. Both fail the
  // comparison with 5 below, so the card then shows no reduction.
  const percent = Number(card.discount)
  // The old price must be the higher one, or the line would announce a saving of zero or less.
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
  // The count and the amount come from the product, but whether they are called interest-free
  // depends on the last entry of `installments`.
  const plan = (
    <>
      <b>
        {count}x de {formatMoney(product.interestFreeInstallmentAmount)}
      </b>
      {getInterestFreeText(product.installments.at(-1))}
    </>
  )
  // These products get no separate total for the instalments: the words refer to the cash price
  // above. The text for another seller wins over `isPma` and doesn't mention Pix.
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

/**
 * Without a plan it promises nothing. The leading space lets the result be joined directly to an
 * amount or to "10x".
 */
export const getInterestFreeText = (plan: InstallmentsModel | undefined) =>
  plan && plan.porcentagemJurosParcela <= 0 ? ' sem juros' : ''
