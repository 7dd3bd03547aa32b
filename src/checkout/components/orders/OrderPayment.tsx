import { Barcode, Ticket } from 'lucide-react'
import { CardLine } from '#/core/components/CardLine'
import { PixMark } from '#/core/components/icons/PixMark'
import { ListRow } from '#/core/components/ListRow'
import { money } from '#/core/utils/money'
import { orderAmounts } from '#/user/models/orders/orderAmounts'
import type { Pagamento } from '#/user/models/orders/Pagamento'
import { OrderSection } from './OrderDetail'
import styles from './OrderPayment.module.css'

const billet = <Barcode size={24} aria-hidden />
const voucher = <Ticket size={24} aria-hidden />
const icons: Record<string, typeof billet> = { PX: <PixMark size={24} />, B: billet, BP: billet, CP: voucher, VA: voucher }

/** What an order cost, and how it was paid. */
export function OrderPayment({ payments, total }: { payments: Pagamento[]; total: number }) {
  const [first] = payments
  return (
    <>
      {first && (
        <OrderSection title="DETALHE DO PAGAMENTO:">
          <dl className={styles.amounts}>
            {orderAmounts(first, total).map(({ label, value }) => (
              <div key={label}>
                <dt>{label}</dt>
                <dd>{money(value)}</dd>
              </div>
            ))}
          </dl>
        </OrderSection>
      )}
      <OrderSection title="FORMA DE PAGAMENTO:">
        {!first || first.type === 'MA' ? (
          <p className={styles.manual}>O PEDIDO FOI FEITO MANUAL</p>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: two cards may be told alike
          payments.map((payment, i) => <Part key={i} payment={payment} />)
        )}
      </OrderSection>
    </>
  )
}

const Part = ({ payment }: { payment: Pagamento }) =>
  payment.type === 'CC' ? (
    <CardLine brand={payment.brand} name={payment.name} text={installments(payment)} />
  ) : (
    <ListRow icon={icons[payment.type]} title={names[payment.type] ?? payment.name} text={installments(payment)} />
  )

const names: Record<string, string> = { PX: 'PIX', B: 'BOLETO' }

/** "3X de R$ 100,00"; nothing where a voucher has paid all. */
function installments({ installmentQuantity, installmentValue }: Pagamento) {
  const value = Number(installmentValue)
  return value === 0 ? undefined : `${installmentQuantity}X de ${value ? money(value) : installmentValue}`
}
