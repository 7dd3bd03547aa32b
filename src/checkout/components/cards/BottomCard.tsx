import { useCheckout } from '#/appConfig/useScope'
import { CheckoutBar } from '#/checkout/components/bottomCheckout/CheckoutBar'
import { BottomLine, BottomNote, BottomTotalValue } from '#/checkout/components/bottomCheckout/totals'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'

type Props = {
  onContinue: () => unknown
  /** The chosen plan of each card, where two pay. */
  plans?: [first: InstallmentsModel | undefined, second: InstallmentsModel | undefined]
}

const installmentNote = 'à prazo em mais de um cartão'

/** The bar of the pages on which a card is typed. */
export function BottomCard({ onContinue, plans }: Props) {
  const checkout = useCheckout()
  const { installments, totalValue, totalValueDeadline, resumeOrderModel } = checkout
  const single = installments[0]?.valorTotal ?? 0
  const isOnePrice = totalValue === totalValueDeadline || single === totalValueDeadline
  const [first, second] = plans ?? []
  const total = first && second ? first.valorTotal + second.valorTotal : single
  const isAtOnce = (first?.quantidadeParcelas ?? 1) + (second?.quantidadeParcelas ?? 1) < 3
  return (
    <CheckoutBar
      details={
        <>
          <BottomLine label="Total">
            <BottomTotalValue value={total} />
          </BottomLine>
          <BottomNote isHighlighted={!isOnePrice && second?.valorDescontoParcela !== 0}>
            {isAtOnce && !isOnePrice ? 'em 1x no cartão de crédito' : installmentNote}
          </BottomNote>
          {!isOnePrice && !second && (
            <>
              <BottomNote isHighlighted={false}>
                ou <b>{formatMoney(plans ? totalValueDeadline : (resumeOrderModel?.interestFreePlan?.total ?? single))}</b>
              </BottomNote>
              {(plans || !!resumeOrderModel?.maximumNumberOfInstallments) && (
                <BottomNote isHighlighted={false}>{installmentNote}</BottomNote>
              )}
            </>
          )}
        </>
      }
      buttonLabel="Continuar"
      onContinue={onContinue}
    />
  )
}
