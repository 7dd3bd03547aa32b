/*
 * Shows a product with its prices and lets the customer pick the factory warranty alone or one of
 * the extended ones. The choice isn't stored here: it goes to the controller and comes back as
 * `item.warrantyId`, which decides the marked option. A product without offers gets a notice
 * instead of options.
 */
import { Info } from 'lucide-react'
import { memo, useId } from 'react'
import type { ExtendedWarrantyController } from '#/checkout/controllers/cart/ExtendedWarrantyController'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import styles from './ExtendedWarrantyProduct.module.css'
import { WarrantyOption } from './WarrantyOption'

type Props = {
  item: ItensProductResumeOrderModel
  controller: ExtendedWarrantyController
  /**
   * The number of instalments written before each warranty's price; that price is already the
   * amount of one instalment.
   */
  installmentCount: number
}

/**
 * `memo` compares the props by identity, so a new choice or quantity has to arrive as a new `item`
 * object to be drawn.
 */
export const ExtendedWarrantyProduct = memo(({ item, controller, installmentCount: count }: Props) => {
  // One name for all options of this card, different from that of other cards, so the choices of
  // two products don't get mixed.
  const group = useId()
  // The product prices are multiplied by the quantity: 3 units at 100 read as '03 Itens' and 300.
  // Warranty prices stay per unit, hence 'cada' from 2 units on. Without a `warrantyId` the
  // factory option is marked, and choosing that option calls `chooseWarranty` without a warranty.
  const { quantity, guarantees, warrantyId } = item
  return (
    <article className={styles.card} aria-label={item.title}>
      <div className={styles.product}>
        <ProductImage src={item.image} alt="" />
        <div>
          <h3>{item.title}</h3>
          <p>{item.reference}</p>
        </div>
      </div>
      <p>
        {String(quantity).padStart(2, '0')} {quantity <= 1 ? 'Item' : 'Itens'} - <b>{formatMoney(item.value * quantity)}</b> à
        vista ou <b>{formatMoney(item.sellingPrice * quantity)}</b> a prazo
      </p>
      {guarantees.length ? (
        <div>
          <WarrantyOption name={group} isChosen={!warrantyId} onChoose={() => controller.chooseWarranty(item)}>
            Somente Garantia de fábrica
          </WarrantyOption>
          <div className={styles.offers} data-chosen={!!warrantyId}>
            <span className={styles.tab}>Recomendado</span>
            <div className={styles.box}>
              {guarantees.map(warranty => (
                <WarrantyOption
                  key={warranty.idGarantia}
                  name={group}
                  isChosen={warrantyId === warranty.idGarantia}
                  onChoose={() => controller.chooseWarranty(item, warranty)}
                >
                  <span className={styles.offer}>
                    <span>+ {warranty.periodo} meses de Garantia</span>
                    <span>
                      {count}x de <b>{formatMoney(warranty.valorGarantiaParcelado)}</b>
                      {quantity > 1 && ' cada'}
                    </span>
                  </span>
                </WarrantyOption>
              ))}
            </div>
          </div>
        </div>
      ) : (
        <div className={styles.without}>
          <Info size={20} aria-hidden />
          <p>
            <b>Garantia de Fábrica.</b>
            <br />
            Produto não elegível para garantia estendida.
          </p>
        </div>
      )}
    </article>
  )
})
