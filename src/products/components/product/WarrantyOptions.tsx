import type { ReactNode } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { formatMoney } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { selectWarranty } from '#/products/controllers/product/selectWarranty'
import styles from './WarrantyOptions.module.css'

type Props = {
  controller: ProductDetailController
  /** The name of the group of radio buttons. Each page needs its own name, because all open pages are in one document. */
  name: string
}

/** The option without an extended warranty. */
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
  // draws the option again when the cart changes, because `warrantyId` depends on it
  useCheckout()
  return (
    <label className={styles.option}>
      <input type="radio" name={name} checked={controller.warrantyId === id} onChange={() => selectWarranty(controller, id)} />
      {children}
    </label>
  )
}
