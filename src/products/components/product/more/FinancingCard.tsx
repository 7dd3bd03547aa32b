/*
 * Draws a card with one link that opens `BndesPage` with the product. The page needs the product,
 * so a tap does nothing while the controller has none.
 */
import { Landmark } from 'lucide-react'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import { LinkRow } from '../Block'
import styles from './FinancingCard.module.css'

export const FinancingCard = ({ controller: { product } }: { controller: ProductDetailController }) => (
  <div className={styles.card}>
    <LinkRow icon={<Landmark size={22} aria-hidden />} onClick={() => product && push('BndesPage', { product })}>
      Condições especiais para financiamento no Carnê ou BNDES
    </LinkRow>
  </div>
)
