/*
 * Shows how the payment on one card went: the card with its instalments, the coloured message and,
 * after a refusal, advice. The parent owns the open state, so a tap on the panel only calls
 * `onToggle`. With fewer than two cards the advice is shown directly instead of in a panel.
 */
import { CardLine } from '#/core/components/CardLine'
import { DottedLine } from '#/core/components/DottedLine'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { PayloadDataWSModel } from '#/core/models/PayloadDataWSModel'
import { formatMoney } from '#/core/utils/money'
import styles from './CardPaymentStatus.module.css'
import { findRefusalAdvice } from './findRefusalAdvice'

type Props = {
  payment: PayloadDataWSModel
  cards: CreditCartModel[]
  /** True if the advice about a refused card is expanded. Ignored if there is only one card: its advice is always visible. */
  isOpen: boolean
  onToggle: () => void
}

export function CardPaymentStatus({ payment, cards, isOpen, onToggle }: Props) {
  // Both colours come with the payment and go straight into the inline style, one for the text and
  // one for a flat gradient behind it.
  const { brand, brandIcon, lastFour, status, message, messageColor, cardMessageColor } = payment
  // Matched by the last four digits. If two cards share them, the first one supplies the
  // instalments. Without `lastFour` or a match, the instalment text is left out.
  const card = lastFour && cards.find(({ cardNumber }) => cardNumber.slice(-4) === lastFour)
  // Looked up from the message, and only for a cancelled payment.
  const advice = status === 'CANCELADO' && findRefusalAdvice(message)
  return (
    <div>
      <CardLine
        brand={brandIcon}
        name={brand ?? 'Cartão'}
        number={lastFour ?? '****'}
        text={card && `Você pagará ${card.installmentQuantity}x ${formatMoney(card.installmentValue)}`}
      />
      <p
        className={styles.word}
        style={{ color: messageColor, backgroundImage: `linear-gradient(${cardMessageColor}, ${cardMessageColor})` }}
      >
        {message}
      </p>
      {cards.length < 2 ? (
        advice && <div className={styles.advice}>{advice}</div>
      ) : (
        <>
          {status === 'CANCELADO' && <DottedLine />}
          {advice && (
            <ExpansionPanelList
              panels={[{ header: 'Ver detalhes', body: <div className={styles.advice}>{advice}</div>, isOpen }]}
              onExpansion={onToggle}
              duration={100}
            />
          )}
        </>
      )}
    </div>
  )
}
