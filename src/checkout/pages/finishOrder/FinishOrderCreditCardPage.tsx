import { CircleCheck, CircleX, Clock, PackageCheck, PackageX } from 'lucide-react'
import { FinishOrderButtonCardContinue } from '#/checkout/components/finishOrder/FinishOrderButtonCardContinue'
import { FinishOrderCardBanner } from '#/checkout/components/finishOrder/FinishOrderCardBanner'
import { FinishOrderCardKudora } from '#/checkout/components/finishOrder/FinishOrderCardKudora'
import { FinishOrderCardQrcode } from '#/checkout/components/finishOrder/FinishOrderCardQrcode'
import { FinishOrderInfoOrderPaymentCreditCard } from '#/checkout/components/finishOrder/FinishOrderInfoOrderPaymentCreditCard'
import { ResultPage } from '#/checkout/components/finishOrder/ResultPage'
import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { CardLuckyNumbers } from '#/core/components/CardLuckyNumbers'
import { LoadWidget } from '#/core/components/LoadWidget'
import { FinishOrderErrorPaymentWithCreditCard } from './FinishOrderErrorPaymentWithCreditCard'

/** Shows the result of an order that is paid by card. It changes with each message of the bank. */
export function FinishOrderCreditCardPage({ controller }: { controller: FinishOrderController }) {
  const { order, latestPaymentMessage, isRemaking } = controller
  if (latestPaymentMessage?.hasErrorWithCreditCardPayment)
    return (
      <ResultPage {...refusedHeader} opensHomeOnBack waitMessage={isRemaking ? 'Refazendo pedido...' : undefined}>
        <FinishOrderErrorPaymentWithCreditCard controller={controller} payments={latestPaymentMessage.results.payments} />
      </ResultPage>
    )

  const paymentStatus = latestPaymentMessage?.paymentStatus ?? 'ATIVO' // the bank hasn't sent a message yet
  const isWaitingForBank = paymentStatus === 'ATIVO'
  return (
    <ResultPage {...getPaymentStatusHeader(order, paymentStatus)}>
      <FinishOrderInfoOrderPaymentCreditCard order={order} isInAnalysis={paymentStatus === 'AUTORIZADO'} />
      {isWaitingForBank ? (
        // The bank may take long, so this message doesn't cover the page: the customer can read the order, or leave.
        <LoadWidget message="Aguarde..." />
      ) : (
        <>
          <FinishOrderCardQrcode order={order} />
          {paymentStatus === 'APROVADO' && <CardLuckyNumbers count={order.luckyNumber} />}
          <FinishOrderCardKudora order={order} />
          <FinishOrderCardBanner />
          <FinishOrderButtonCardContinue />
        </>
      )}
    </ResultPage>
  )
}

const refusedHeader = {
  outcome: 'danger',
  icon: <CircleX size={44} />,
  title: 'Não foi possível',
  text: 'concluir seu pagamento',
} as const

const inAnalysisText =
  'A operadora do seu cartão efetuou a pré-reserva do valor do seu pedido. Por questões de segurança, estamos avaliando o seu pagamento, mas fique tranquilo, assim que for aprovado, você será notificado por e-mail e WhatsApp.'

function getPaymentStatusHeader({ title, subTitle: text }: FinishOrderModel, paymentStatus: string) {
  switch (paymentStatus) {
    case 'APROVADO':
      return { outcome: 'success', icon: <CircleCheck size={44} />, title: 'Pagamento Aprovado' } as const
    case 'ATIVO':
    case 'EM PROCESSAMENTO': // the order is placed, but the bank hasn't decided yet
      return { outcome: 'success', icon: <PackageCheck size={44} />, title, text } as const
    case 'AUTORIZADO': // the bank has reserved the amount, but the store still checks the payment
      return { outcome: 'pending', icon: <Clock size={44} />, title, text: inAnalysisText } as const
    case 'CANCELADO':
      return refusedHeader
    default: // two cards with different statuses ("APROVADO,EM PROCESSAMENTO"): the order fails if the bank refuses one of them
      return { outcome: 'danger', icon: <PackageX size={44} />, title, text } as const
  }
}
