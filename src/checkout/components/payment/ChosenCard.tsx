/*
 * Shows the card chosen for the payment in a short form. Its button changes nothing itself: it
 * goes back a page, where the customer can choose again.
 */
import { PenLine } from 'lucide-react'
import { CardLine } from '#/core/components/CardLine'
import { Panel } from '#/core/components/Panel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { goBack } from '#/routes/stack'
import styles from './ChosenCard.module.css'

export const ChosenCard = ({ card }: { card: CreditCartModel }) => (
  <Panel isPadded={false}>
    <CardLine
      isShort
      brand={card.imageCard}
      name={card.slugCard}
      number={card.cardNumber}
      end={
        <button type="button" className={styles.change} onClick={goBack}>
          <PenLine size={16} aria-hidden />
          Alterar
        </button>
      }
    />
  </Panel>
)
