/*
 * Draws the row for paying by billet, with its cash price and a warning about the slow
 * confirmation. The row stays visible when this payment isn't possible, but then it has no action.
 */
import { Barcode } from 'lucide-react'
import { useCheckout } from '#/appConfig/useScope'
import type { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { ListRow } from '#/core/components/ListRow'
import { CashPrice } from './CashPrice'
import styles from './payment.module.css'

export function CardPaymentBillet({ controller }: { controller: OrderPaymentController }) {
  useCheckout() // draws this again when the totals change
  // Billet is paid at the cash price, so it is ruled out if a voucher leaves nothing to pay, and
  // also if only the instalment price still leaves something to pay.
  const canPay = !controller.isCoveredByVoucher && !controller.isCardRequired
  return (
    <ListRow
      icon={<Barcode size={24} aria-hidden />}
      title={
        <>
          Boleto <span className={styles.slow}>Aprovação em até 3 dias úteis</span>
        </>
      }
      text={
        <span className={styles.lines}>
          <CashPrice controller={controller} />
        </span>
      }
      note={
        <>
          O pagamento via boleto leva em média <b>3 dias úteis</b> para ser confirmado, e o prazo de entrega começa a contar a
          partir dessa confirmação, por isso, a <b>previsão de entrega pode ser alterada.</b>
        </>
      }
      onClick={canPay ? controller.payByBillet : undefined}
    />
  )
}
