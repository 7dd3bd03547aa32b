/*
 * Shows the warranty chosen for a cart product and unfolds the options to change it. Whether the
 * list is open is local state; the choice itself belongs to the cart and is read from `item`.
 * Picking an option closes the list and passes the choice to the controller.
 */
import { ChevronDown, ShieldCheck } from 'lucide-react'
import { useId, useState } from 'react'
import type { CartLines } from '#/checkout/controllers/cart/CartLines'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { Collapsible } from '#/core/components/Collapsible'
import { formatMoney } from '#/core/utils/money'
import styles from './ItemWarranty.module.css'
import { WarrantyOption } from './WarrantyOption'

type Props = {
  item: ItensProductResumeOrderModel
  controller: CartLines
  installmentCount: number
}

export function ItemWarranty({ item, controller, installmentCount: count }: Props) {
  const [isExpanded, setExpanded] = useState(false)
  // Keeps this product's options apart from those of the other products in the cart.
  const group = useId()
  const { quantity, warrantyId, warrantyPeriod, guarantees } = item
  // Warranty prices are per unit. With 2 units, 10 instalments and an instalment of 5, the header
  // shows 10x, the formatted 5 and 'cada'.
  const perUnitText = quantity > 1 ? ' cada' : ''
  // Undefined if nothing is chosen or if the chosen id is not among the offers. In the second case
  // the header still shows the period, which comes from the item, but no price.
  const chosenWarranty = guarantees.find(({ idGarantia }) => idGarantia === warrantyId)
  // Called without an argument it selects the factory warranty alone, since the controller then
  // gets `undefined` as the warranty.
  const chooseWarrantyAndCollapse = (warranty?: (typeof guarantees)[number]) => {
    setExpanded(false)
    controller.chooseWarranty(item, warranty)
  }
  return (
    <div className={styles.warranty}>
      <button type="button" className={styles.head} aria-expanded={isExpanded} onClick={() => setExpanded(!isExpanded)}>
        <ShieldCheck size={20} aria-hidden />
        {warrantyId ? (
          <span>
            Selecionada: {warrantyPeriod} Meses -{' '}
            <b>{chosenWarranty && `${count}x ${formatMoney(chosenWarranty.valorGarantiaParcelado)}${perUnitText}`}</b>
          </span>
        ) : (
          <u>Incluir Garantia Estendida</u>
        )}
        <ChevronDown size={18} aria-hidden />
      </button>
      <Collapsible isOpen={isExpanded}>
        <div className={styles.options}>
          <WarrantyOption name={group} isChosen={!warrantyId} onChoose={() => chooseWarrantyAndCollapse()}>
            Com Garantia de Fábrica
          </WarrantyOption>
          {guarantees.map(warranty => (
            <WarrantyOption
              key={warranty.idGarantia}
              name={group}
              isChosen={warranty === chosenWarranty}
              onChoose={() => chooseWarrantyAndCollapse(warranty)}
            >
              + {warranty.periodo} meses
              <b>
                {count}x de {formatMoney(warranty.valorGarantiaParcelado)}
                {perUnitText}
              </b>
            </WarrantyOption>
          ))}
        </div>
      </Collapsible>
    </div>
  )
}
