/*
 * Reviews how the order is paid. Cards come from `paymentCards`, one line each with their
 * installments; the other methods take their icon, title and note from a fixed table and show the
 * total to pay. Both this card and the discount card use `goBackToPayment` to let the customer
 * change their mind.
 */
import { Barcode, Gift } from 'lucide-react'
import type { ReactNode } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import type { PaymentMethod } from '#/checkout/models/Payment'
import { CardLine } from '#/core/components/CardLine'
import { PixMark } from '#/core/components/icons/PixMark'
import { ListRow } from '#/core/components/ListRow'
import { formatMoney } from '#/core/utils/money'
import { popUntil } from '#/routes/stack'
import styles from './orderSummary.module.css'
import { ReviewCard } from './ReviewCard'

/**
 * Warns that the delivery forecast may shift, since the delivery period only starts once the
 * billet is confirmed.
 */
const billetNote =
  'O pagamento via boleto leva em média 3 dias úteis para ser confirmado, e o prazo de entrega começa a contar a partir dessa confirmação, por isso, a previsão de entrega pode ser alterada.'
const pixNote =
  'Pague com o Pix em qualquer dia e a qualquer hora! O pagamento é instantâneo, prático e pode ser feito em poucos segundos... é muito rápido e seguro'

/**
 * What the card shows for a method without a card. Without a `note`, as for 'CP', the paragraph
 * under the row is left out.
 */
interface PaymentMethodInfo {
  icon: ReactNode
  title: string
  note?: string
}

/** The payments without a card. Cards are shown with their own data instead. */
const paymentMethods: Record<Exclude<PaymentMethod, 'C'>, PaymentMethodInfo> = {
  B: { icon: <Barcode size={24} aria-hidden />, title: 'Boleto Bancário', note: billetNote },
  PX: { icon: <PixMark size={24} />, title: 'Pix', note: pixNote },
  CP: { icon: <Gift size={24} aria-hidden />, title: 'Pagamento realizado pelo Vale Compra' },
}

export function CardPaymentChecked() {
  const { paymentType, paymentCards, paymentTotalValue } = useCheckout()
  // Undefined for cards and also while no payment type is chosen; in both cases the row and the
  // note are skipped. The check for 'C' also narrows the type to the keys of the table.
  const methodWithoutCard = paymentType && paymentType !== 'C' ? paymentMethods[paymentType] : undefined
  // 'CP' shows no amount, because its title already says that the voucher has paid. The card lines
  // depend only on `paymentCards`, not on `paymentType`.
  return (
    <ReviewCard title="Detalhes do pagamento" changeLabel="Alterar forma de pagamento" onChange={goBackToPayment}>
      {paymentCards.map(card => (
        <CardLine
          key={card.cardNumber}
          brand={card.imageCard}
          name={card.slugCard}
          number={card.cardNumber}
          text={`Você pagará ${card.installmentQuantity} x ${formatMoney(card.installmentValue)}`}
        />
      ))}
      {methodWithoutCard && (
        <ListRow
          icon={methodWithoutCard.icon}
          title={methodWithoutCard.title}
          text={paymentType === 'CP' ? undefined : `Você pagará ${formatMoney(paymentTotalValue)}`}
        />
      )}
      {methodWithoutCard?.note && (
        <div className={styles.body}>
          <p className={styles.note}>{methodWithoutCard.note}</p>
        </div>
      )}
    </ReviewCard>
  )
}

/**
 * Goes back through the pages already on the stack instead of opening a new payment page. The name
 * must match the route exactly, including its lower-case "p".
 */
export const goBackToPayment = () => popUntil('Paymentpage')
