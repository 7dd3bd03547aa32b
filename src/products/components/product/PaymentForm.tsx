/*
 * Shows a row with the icons for card, Pix and boleto. A tap opens the page with further forms of
 * payment and hands it the loaded product itself, not just an id.
 */
import { Barcode, CreditCard } from 'lucide-react'
import { PixMark } from '#/core/components/icons/PixMark'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { push } from '#/routes/stack'
import { LinkRow } from './Block'
import styles from './PaymentForm.module.css'

export function PaymentForm({ product }: { product: ProductDetailModel }) {
  const icons = (
    <div className={styles.forms}>
      <CreditCard size={20} aria-hidden />
      <PixMark size={20} />
      <Barcode size={20} aria-hidden />
    </div>
  )
  return (
    <LinkRow icon={icons} onClick={() => push('PaymentProductPage', { product })}>
      Mais formas de pagamento
    </LinkRow>
  )
}
