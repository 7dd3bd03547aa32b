import { ArrowDown, BadgeCheck } from 'lucide-react'
import { Amount } from '#/core/components/Amount'
import { money } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import styles from './PriceProduct.module.css'

type Props = {
  controller: ProductDetailController
  product: ProductDetailModel
}

/** What the product costs, before and now, at once and in instalments. */
export function PriceProduct({ controller, product }: Props) {
  const { isInStock, isPricing } = controller
  return (
    <div className={styles.prices} aria-busy={isPricing}>
      {product.showPriceOf && !product.outOfLine && <s>{money(product.listPrice)}</s>}
      <FormerPrice controller={controller} product={product} />
      {(isInStock || !product.outOfLine) && (
        <p className={styles.cash}>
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
          Preço à vista em {product.interestFreeInstallmentPaymentQuantity}x{withoutInterest(product.installments)}
        </p>
      )}
    </div>
  )
}

function FormerPrice({ controller, product }: Props) {
  const { isInStock, showOutlet, showValueOf } = controller
  const { ppl, listPrice, discountPromotion, priceOf } = product
  if (isInStock && ppl.isOutlet && showOutlet) {
    return (
      <p>
        DE: <s>{money(ppl.sitePrice)}</s>
      </p>
    )
  }
  if (!showValueOf) return null
  return (
    <p className={styles.former}>
      <span>
        DE: <s>{money(listPrice)}</s>
      </span>
      <span className={styles.saved}>
        <span>
          <ArrowDown size={12} strokeWidth={3} aria-hidden />
          {Math.trunc(discountPromotion)}%
        </span>
        economize {money(priceOf)}
      </span>
    </p>
  )
}

function Instalments({ product }: { product: ProductDetailModel }) {
  const { marketplace, isPma, interestFreeInstallmentPaymentQuantity: count } = product
  const plan = (
    <>
      <b>
        {count}x de {money(product.interestFreeInstallmentAmount)}
      </b>
      {withoutInterest(product.installments)}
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
      ou <b>{money(product.interestFreeSalePrice)}</b> em até {plan}
    </p>
  )
}

/** Said of the longest plan only. */
export function withoutInterest(plans: ProductDetailModel['installments']) {
  const longest = plans.at(-1)
  return longest && longest.porcentagemJurosParcela <= 0 ? ' sem juros' : ''
}
