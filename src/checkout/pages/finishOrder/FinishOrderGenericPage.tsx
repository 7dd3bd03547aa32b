/*
 * Renders the results that don't depend on messages from the bank: one layout for failures and one
 * for placed orders, whose cards vary with the kind of payment. All order data comes from the
 * controller, which also tells whether the order is being made again.
 */
import { Clock, PackageCheck, PackageX } from 'lucide-react'
import { FinishOrderButtonCardContinue } from '#/checkout/components/finishOrder/FinishOrderButtonCardContinue'
import { FinishOrderCardBanner } from '#/checkout/components/finishOrder/FinishOrderCardBanner'
import { FinishOrderCardInfoOrder } from '#/checkout/components/finishOrder/FinishOrderCardInfoOrder'
import { FinishOrderCardKudora } from '#/checkout/components/finishOrder/FinishOrderCardKudora'
import { FinishOrderCardPaymentBillet } from '#/checkout/components/finishOrder/FinishOrderCardPaymentBillet'
import { FinishOrderCardProducts } from '#/checkout/components/finishOrder/FinishOrderCardProducts'
import { FinishOrderCardQrcode } from '#/checkout/components/finishOrder/FinishOrderCardQrcode'
import { ResultPage } from '#/checkout/components/finishOrder/ResultPage'
import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { goToCart } from '#/checkout/controllers/finishOrder/openAfterPurchase'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { CardLuckyNumbers } from '#/core/components/CardLuckyNumbers'
import { formatMoney } from '#/core/utils/money'

/** Shows the result of an order that is paid by billet or by a voucher, or that was refused. */
export function FinishOrderGenericPage({ controller }: { controller: FinishOrderController }) {
  const { order, isRemaking } = controller
  const { title, subTitle, payment, valueOrder } = order
  // Checked before the kind of payment, because a refused order keeps it: a refused billet order
  // still has `payment` 'B', but must not show a billet. Any value other than 'sucesso' takes this
  // branch, so an unknown one counts as a failure.
  if (order.returnOrder !== 'sucesso') {
    return (
      <ResultPage outcome="danger" icon={<PackageX size={44} />} title={title} text={subTitle}>
        <FinishOrderCardInfoOrder order={order} hasButton />
        <FinishOrderCardBanner />
        <FinishOrderCardProducts order={order} />
        <ButtonBackgroundColorWidget onClick={goToCart}>Voltar ao carrinho</ButtonBackgroundColorWidget>
      </ResultPage>
    )
  }
  // A voucher order counts as paid only if nothing is left to pay. The amounts are compared as
  // formatted text, so a remainder that the formatting doesn't show counts as zero. With 'CP' and
  // a value of 10 the texts differ, so the order's own subtitle stays.
  const isPaidByVoucher = payment === 'CP' && formatMoney(valueOrder) === formatMoney(0)
  return (
    <ResultPage
      outcome="success"
      icon={isPaidByVoucher ? <Clock size={44} /> : <PackageCheck size={44} />}
      title={title}
      text={isPaidByVoucher ? 'Pagamento recebido!' : subTitle}
      waitMessage={isRemaking ? 'Aguarde...' : undefined}
    >
      <FinishOrderCardInfoOrder order={order} hasButton isPaid={isPaidByVoucher} />
      {payment === 'B' && <FinishOrderCardPaymentBillet order={order} />}
      {payment === 'B' && <CardLuckyNumbers count={order.luckyNumber} />}
      <FinishOrderCardQrcode order={order} />
      <FinishOrderCardKudora order={order} />
      <FinishOrderCardBanner />
      <FinishOrderCardProducts order={order} />
      <FinishOrderButtonCardContinue />
    </ResultPage>
  )
}
