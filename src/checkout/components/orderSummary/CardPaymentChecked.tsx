import { Barcode, Gift } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import { CardLine } from '#/core/components/CardLine'
import { PixMark } from '#/core/components/icons/PixMark'
import { ListRow } from '#/core/components/ListRow'
import { money } from '#/core/utils/money'
import { popUntil } from '#/routes/stack'
import styles from './orderSummary.module.css'
import { ReviewCard } from './ReviewCard'

const billetNote =
  'O pagamento via boleto leva em média 3 dias úteis para ser confirmado, e o prazo de entrega começa a contar a partir dessa confirmação, por isso, a previsão de entrega pode ser alterada.'
const pixNote =
  'Pague com o Pix em qualquer dia e a qualquer hora! O pagamento é instantâneo, prático e pode ser feito em poucos segundos... é muito rápido e seguro'

/** How the order is paid. */
export function CardPaymentChecked() {
  const { paymentType, paymentCards, paymentTotalValue } = useCheckout()
  const amount = `Você pagará ${money(Math.max(0, paymentTotalValue))}`
  const note = paymentType === 'B' ? billetNote : paymentType === 'PX' && pixNote
  return (
    <ReviewCard title="Detalhes do pagamento" changeLabel="Alterar forma de pagamento" onChange={backToPayment}>
      {paymentType === 'C' && paymentCards.length ? (
        paymentCards.map(card => (
          <CardLine
            key={card.cardNumber}
            brand={card.imageCard}
            name={card.slugCard}
            number={card.cardNumber}
            text={`Você pagará ${card.installmentQuantity} x ${money(card.installmentValue)}`}
          />
        ))
      ) : paymentType === 'B' ? (
        <ListRow icon={<Barcode size={24} aria-hidden />} title="Boleto Bancário" text={amount} />
      ) : paymentType === 'CP' ? (
        <ListRow icon={<Gift size={24} aria-hidden />} title="Pagamento realizado pelo Vale Compra" />
      ) : (
        <ListRow icon={<PixMark size={24} />} title="Pix" text={amount} />
      )}
      {note && (
        <div className={styles.body}>
          <p className={styles.note}>{note}</p>
        </div>
      )}
    </ReviewCard>
  )
}

export const backToPayment = () => popUntil('Paymentpage')
