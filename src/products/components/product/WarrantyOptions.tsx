import type { ReactNode } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { formatMoney } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { selectWarranty } from '#/products/controllers/product/selectWarranty'
import styles from './WarrantyOptions.module.css'

type Props = {
  controller: ProductDetailController
  /** One for each place that shows the choice: pages below this one stay in the document. */
  name: string
}

/** Nothing but what the maker grants. */
export const FactoryWarranty = ({ children, ...props }: Props & { children: ReactNode }) => (
  <Option {...props} id={0}>
    {children}
  </Option>
)

export function ExtendedWarranties(props: Props) {
  const { product, quantity } = props.controller
  return product?.guarantees.map(({ idGarantia, periodo, valorGarantiaParcelado }) => (
    <Option key={idGarantia} {...props} id={idGarantia}>
      + {periodo} meses
      <b>
        {product.interestFreeInstallmentPaymentQuantity}x de {formatMoney(valorGarantiaParcelado)}
        {quantity > 1 && ' cada'}
      </b>
    </Option>
  ))
}

function Option({ controller, name, id, children }: Props & { id: number; children: ReactNode }) {
  useCheckout()
  return (
    <label className={styles.option}>
      <input type="radio" name={name} checked={controller.warrantyId === id} onChange={() => selectWarranty(controller, id)} />
      {children}
    </label>
  )
}
