/*
 * Draws the cash price from `billetPrice`, then the payment lines with `preco` as their total.
 */
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import { CashPrice, PaymentLines } from '#/products/components/card/prices'

/**
 * Products without a `trackingUrl` are accepted too.
 */
export const ShelfPrices = ({ product }: { product: Omit<ProductHomeModel, 'trackingUrl'> }) => (
  <>
    <CashPrice amount={product.billetPrice} />
    <PaymentLines
      count={product.installmentPaymentQuantity}
      value={product.installmentPaymentValue}
      total={product.preco}
      isPma={product.bitPMA}
    />
  </>
)
