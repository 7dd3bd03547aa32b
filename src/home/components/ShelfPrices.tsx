import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import { CashPrice, PaymentLines } from '#/products/components/card/prices'

/** What a shelf's product costs and how it can be paid. */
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
