/*
 * Shows the amounts of an order and how it was paid. The amounts are worked out from the first
 * payment and the order's total, while the second section lists all payments, or says that the
 * order was placed manually. Cards are drawn as a `CardLine` and everything else as a `ListRow`.
 */
import { Barcode, Ticket } from 'lucide-react'
import { CardLine } from '#/core/components/CardLine'
import { PixMark } from '#/core/components/icons/PixMark'
import { ListRow } from '#/core/components/ListRow'
import { formatMoney } from '#/core/utils/money'
import { getOrderAmountRows } from '#/user/models/orders/orderAmounts'
import type { Pagamento } from '#/user/models/orders/Pagamento'
import { OrderSection } from './OrderDetail'
import styles from './OrderPayment.module.css'

const billetIcon = <Barcode size={24} aria-hidden />
const voucherIcon = <Ticket size={24} aria-hidden />
/**
 * A type that isn't listed gives undefined, so its row has no icon.
 */
const icons: Record<string, typeof billetIcon> = {
  PX: <PixMark size={24} />,
  B: billetIcon,
  BP: billetIcon,
  CP: voucherIcon,
  VA: voucherIcon,
}

export function OrderPayment({ payments, total }: { payments: Pagamento[]; total: number }) {
  // An order without payments skips the amounts and counts as manual, just like one whose first
  // payment has the type "MA".
  const [first] = payments
  return (
    <>
      {first && (
        <OrderSection title="DETALHE DO PAGAMENTO:">
          <dl className={styles.amounts}>
            {getOrderAmountRows(first, total).map(({ label, value }) => (
              <div key={label}>
                <dt>{label}</dt>
                <dd>{formatMoney(value)}</dd>
              </div>
            ))}
          </dl>
        </OrderSection>
      )}
      <OrderSection title="FORMA DE PAGAMENTO:">
        {!first || first.type === 'MA' ? (
          <p className={styles.manual}>O PEDIDO FOI FEITO MANUAL</p>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: two cards may have the same data
          payments.map((payment, index) => <PaymentRow key={index} payment={payment} />)
        )}
      </OrderSection>
    </>
  )
}

const PaymentRow = ({ payment }: { payment: Pagamento }) =>
  payment.type === 'CC' ? (
    <CardLine brand={payment.brand} name={payment.name} text={formatInstallments(payment)} />
  ) : (
    <ListRow icon={icons[payment.type]} title={names[payment.type] ?? payment.name} text={formatInstallments(payment)} />
  )

/**
 * These names replace the service's own text. Other types keep the name that came with the
 * payment, so "BP" has the icon of a billet but not its fixed title.
 */
const names: Record<string, string> = { PX: 'PIX', B: 'BOLETO' }

/** Returns a text such as "3X de R$ 100,00". */
function formatInstallments({ installmentQuantity, installmentValue }: Pagamento) {
  // "35.00" becomes 35, and with two instalments the row reads "2X de R$ 35,00". An empty text
  // also becomes 0, so that row has no instalment text.
  const value = Number(installmentValue)
  if (value === 0) return undefined // a voucher has paid for everything
  // if the value isn't a number, the customer sees the service's own text
  const amount = Number.isNaN(value) ? installmentValue : formatMoney(value)
  return `${installmentQuantity}X de ${amount}`
}
