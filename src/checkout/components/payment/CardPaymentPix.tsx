/*
 * Draws the row for paying by Pix at the cash price. The row loses its action, but stays visible,
 * if the total exceeds the configured limit, a voucher covers the order, or a card is required.
 * Only the limit is explained here; `CashPrice` explains the required card.
 */
import { Data } from '#/appConfig/Data'
import { useCheckout } from '#/appConfig/useScope'
import type { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { PixMark } from '#/core/components/icons/PixMark'
import { ListRow } from '#/core/components/ListRow'
import { formatMoney } from '#/core/utils/money'
import { CashPrice } from './CashPrice'
import styles from './payment.module.css'

export function CardPaymentPix({ controller }: { controller: OrderPaymentController }) {
  const { valorMaximoPix } = Data.genericConfig
  // Compares the cash total, because that is what a Pix payment costs. Before the totals are
  // loaded it is 0.
  const isAboveLimit = useCheckout().totalValue > valorMaximoPix
  const canPay = !isAboveLimit && !controller.isCoveredByVoucher && !controller.isCardRequired
  return (
    <ListRow
      icon={<PixMark size={24} />}
      title={
        <>
          Pix <span className={styles.quick}>Aprovação instantânea</span>
        </>
      }
      text={
        <span className={styles.lines}>
          <CashPrice controller={controller} />
          {isAboveLimit && (
            <span className={styles.limit}>
              O pagamento via PIX é habilitado somente para valores menores do que {formatMoney(valorMaximoPix)}.
            </span>
          )}
        </span>
      }
      onClick={canPay ? controller.payByPix : undefined}
    />
  )
}
