/*
 * Lists the saved cards as clickable lines and hands the whole clicked model to `onChoose`; an
 * empty list gives an empty panel, and `idCard` must be unique.
 */
import { CardLine } from '#/core/components/CardLine'
import { Panel } from '#/core/components/Panel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'

type Props = {
  cards: CreditCartModel[]
  onChoose: (card: CreditCartModel) => void
}

export const SavedCards = ({ cards, onChoose }: Props) => (
  <Panel isPadded={false}>
    {cards.map(card => (
      <CardLine
        key={card.idCard}
        brand={card.imageCard}
        name={card.slugCard}
        number={card.cardNumber}
        onClick={() => onChoose(card)}
      />
    ))}
  </Panel>
)
