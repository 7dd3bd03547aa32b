/*
 * Picks one of three layouts from the controller's `pixStatus`: paid, expired, or awaiting payment
 * for any other value. The layouts share the controller, which holds the order and can make it
 * again. Beside them, a hook reports to the controller that the customer has seen a final status,
 * which takes both such a status and a visible page.
 */
import { CircleCheck, PackageCheck, TimerOff } from 'lucide-react'
import { useEffect } from 'react'
import { FinishOrderButtonCardContinue } from '#/checkout/components/finishOrder/FinishOrderButtonCardContinue'
import { FinishOrderCardBanner } from '#/checkout/components/finishOrder/FinishOrderCardBanner'
import { FinishOrderCardInfoOrder } from '#/checkout/components/finishOrder/FinishOrderCardInfoOrder'
import { FinishOrderCardKudora } from '#/checkout/components/finishOrder/FinishOrderCardKudora'
import { FinishOrderCardPaymentPix } from '#/checkout/components/finishOrder/FinishOrderCardPaymentPix'
import { FinishOrderCardProducts } from '#/checkout/components/finishOrder/FinishOrderCardProducts'
import { FinishOrderCardQrcode } from '#/checkout/components/finishOrder/FinishOrderCardQrcode'
import { FinishOrderRemakeOrderButton } from '#/checkout/components/finishOrder/FinishOrderRemakeOrderButton'
import styles from '#/checkout/components/finishOrder/finishOrder.module.css'
import { ResultPage } from '#/checkout/components/finishOrder/ResultPage'
import type { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { CardLuckyNumbers } from '#/core/components/CardLuckyNumbers'
import { Panel } from '#/core/components/Panel'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { useIsPageOnTop } from '#/routes/useOnReturnToPage'

type Props = { controller: FinishOrderController }

/** Shows whether an order by PIX is paid, still has to be paid, or has expired. */
export function FinishOrderPixPage({ controller }: Props) {
  const { order, pixStatus, isRemaking } = controller
  // Stays above the returns below, because a component has to call the same hooks in the same
  // order at each render.
  useMarkFinalStatusAsSeen(controller)
  if (pixStatus === 'APROVADO')
    return (
      <ResultPage outcome="success" icon={<CircleCheck size={44} />} title="Pagamento Aprovado">
        <Paid controller={controller} />
      </ResultPage>
    )
  if (pixStatus === 'CANCELADO')
    return (
      <ResultPage
        outcome="danger"
        icon={<TimerOff size={44} />}
        text="Tempo para pagamento expirado"
        waitMessage={isRemaking ? 'Aguarde..' : undefined}
      >
        <Expired controller={controller} />
      </ResultPage>
    )
  return (
    <ResultPage
      outcome="success"
      icon={<PackageCheck size={44} />}
      title={order.title}
      text={order.subTitle}
      waitMessage={isRemaking ? 'Aguarde...' : undefined}
    >
      <AwaitingPayment controller={controller} />
    </ResultPage>
  )
}

/** Saves that the customer has seen the result, once this page shows them that the PIX is paid or has expired. */
function useMarkFinalStatusAsSeen({ pixStatus, markAsSeen }: FinishOrderController) {
  const isFinal = pixStatus === 'APROVADO' || pixStatus === 'CANCELADO'
  // A dependency of the effect, so the effect runs again once a covering page closes. A payment
  // that came in below another page is marked at that moment.
  const isOnTop = useIsPageOnTop()
  useEffect(() => {
    // the status may also change while the phone is locked or another page covers this one
    const isVisible = isOnTop && !document.hidden
    if (isFinal && isVisible) markAsSeen()
  }, [isFinal, isOnTop, markAsSeen])
  // A change of `document.hidden` doesn't cause a render, so unlocking the phone doesn't run the
  // effect above again. If APROVADO arrives while the phone is locked, the effect skips it, and
  // this callback marks it on return. It runs at each return, so markAsSeen has to bear repeated
  // calls.
  useOnReturnToApp(() => {
    if (isFinal) markAsSeen()
  })
}

function AwaitingPayment({ controller }: Props) {
  const { order, pixStatus } = controller
  // Decides which card gets the button: the order info before the bank's confirmation, the product
  // list after it. Exactly one of the two has it at a time.
  const isActive = pixStatus === 'ATIVO' // the bank has confirmed that it waits for the payment
  return (
    <>
      <FinishOrderCardInfoOrder order={order} hasButton={!isActive} />
      <FinishOrderCardPaymentPix controller={controller} />
      {isActive && <FinishOrderCardBanner />}
      <FinishOrderCardProducts order={order} hasButton={isActive} />
    </>
  )
}

const Paid = ({ controller: { order } }: Props) => (
  <>
    <FinishOrderCardInfoOrder order={order} hasButton />
    <FinishOrderCardQrcode order={order} />
    <CardLuckyNumbers count={order.luckyNumber} />
    <FinishOrderCardBanner />
    <FinishOrderCardKudora order={order} />
    <FinishOrderButtonCardContinue />
  </>
)

/**
 * Needs no busy state of its own, because the page around it shows the wait message while the
 * order is being made again. `remakeOrder` is called without the controller, so it must not rely
 * on `this` from the call.
 */
const Expired = ({ controller: { remakeOrder } }: Props) => (
  <Panel>
    <h2 className={styles.centred}>:( Ops, que pena!</h2>
    <p className={styles.centred}>O prazo para o pagamento via PIX expirou.</p>
    <FinishOrderRemakeOrderButton onClick={remakeOrder} />
  </Panel>
)
