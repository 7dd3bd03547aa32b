/*
 * Shows a header that unfolds the factory warranty, the extended warranties and a link to a page
 * that explains them. The options are drawn by other components, which get the controller and a
 * common radio name from here.
 */
import { ChevronRight, Info, ShieldCheck } from 'lucide-react'
import { useId, useState } from 'react'
import { Collapsible } from '#/core/components/Collapsible'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import styles from './ProductWarranties.module.css'
import { ExtendedWarranties, FactoryWarranty } from './WarrantyOptions'

/** Lets the customer choose one extended warranty, which is added to the cart with the product. */
export function ProductWarranties({ controller }: { controller: ProductDetailController }) {
  // Kept only in this component, so the list is closed again whenever it is mounted anew.
  const [isOpen, setOpen] = useState(false)
  // Both groups of options must get this same name, or the browser would let one of each be
  // selected. It differs for each mounted list, so a second product page in the stack doesn't
  // clear the choice in the first.
  const radioName = useId()
  return (
    <div>
      <button type="button" className={styles.head} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <ShieldCheck size={22} aria-hidden />
        <span>Incluir Garantia Estendida</span>
        <ChevronRight size={20} aria-hidden />
      </button>
      <Collapsible isOpen={isOpen}>
        <div className={styles.warranties}>
          <FactoryWarranty controller={controller} name={radioName}>
            Garantia de Fábrica
          </FactoryWarranty>
          <ExtendedWarranties controller={controller} name={radioName} />
          <button type="button" className={styles.more} onClick={() => void push('ProductWarrantiesPage', { controller })}>
            <Info size={16} aria-hidden />
            Saiba mais
          </button>
        </div>
      </Collapsible>
    </div>
  )
}
