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

/** The choice of a longer warranty, folded away until it is wanted. */
export function ItemWarranty({ item, controller, installmentCount: count }: Props) {
  const [isExpanded, setExpanded] = useState(false)
  const group = useId()
  const { quantity, warrantyId, warrantyPeriod, guarantees } = item
  const each = quantity > 1 ? ' cada' : ''
  const chosen = guarantees.find(({ idGarantia }) => idGarantia === warrantyId)
  const choose = (warranty?: (typeof guarantees)[number]) => {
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
            <b>{chosen && `${count}x ${formatMoney(chosen.valorGarantiaParcelado)}${each}`}</b>
          </span>
        ) : (
          <u>Incluir Garantia Estendida</u>
        )}
        <ChevronDown size={18} aria-hidden />
      </button>
      <Collapsible isOpen={isExpanded}>
        <div className={styles.options}>
          <WarrantyOption name={group} isChosen={!warrantyId} onChoose={() => choose()}>
            Com Garantia de Fábrica
          </WarrantyOption>
          {guarantees.map(warranty => (
            <WarrantyOption
              key={warranty.idGarantia}
              name={group}
              isChosen={warranty === chosen}
              onChoose={() => choose(warranty)}
            >
              + {warranty.periodo} meses
              <b>
                {count}x de {formatMoney(warranty.valorGarantiaParcelado)}
                {each}
              </b>
            </WarrantyOption>
          ))}
        </div>
      </Collapsible>
    </div>
  )
}
