/*
 * Builds the bottom bar for the card pages from the shared checkout and, with two cards, from
 * their chosen plans. Its total and notes are passed as details, so they show only while the bar
 * is expanded; the button stays visible.
 */
import { useCheckout } from '#/appConfig/useScope'
import { CheckoutBar } from '#/checkout/components/bottomCheckout/CheckoutBar'
import { BottomLine, BottomNote, BottomTotalValue } from '#/checkout/components/bottomCheckout/totals'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'

type Props = {
  onContinue: () => unknown
  /** The instalment plan that the customer has chosen for each card. Pass it only if they pay with two cards. */
  plans?: [first: InstallmentsModel | undefined, second: InstallmentsModel | undefined]
}

const installmentNote = 'à prazo em mais de um cartão'

/** The bottom bar of the pages where the customer types the data of a card. */
export function BottomCard({ onContinue, plans }: Props) {
  const checkout = useCheckout()
  const { installments, totalValue, totalValueDeadline, resumeOrderModel } = checkout
  const singleInstallmentTotal = installments[0]?.valorTotal ?? 0
  // True if paying at once by card saves nothing compared with instalments. The bar then leaves
  // out the second price.
  const hasOnePrice = totalValue === totalValueDeadline || singleInstallmentTotal === totalValueDeadline
  const [first, second] = plans ?? []
  // With two cards, plans of 100 and 200 give 300. Until both are chosen, the price for one
  // payment by a single card is shown.
  const total = first && second ? first.valorTotal + second.valorTotal : singleInstallmentTotal
  // A card without a plan counts as paid at once, so this is also true without plans; 1x and 3x
  // together make it false.
  const isPaidAtOnce = [first, second].every(plan => !plan || plan.quantidadeParcelas === 1)
  const installmentsTotal = plans ? totalValueDeadline : (resumeOrderModel?.interestFreePlan?.total ?? singleInstallmentTotal)
  return (
    <CheckoutBar
      details={
        <>
          <BottomLine label="Total">
            <BottomTotalValue value={total} />
          </BottomLine>
          <BottomNote isHighlighted={!hasOnePrice && second?.valorDescontoParcela !== 0}>
            {isPaidAtOnce && !hasOnePrice ? 'em 1x no cartão de crédito' : installmentNote}
          </BottomNote>
          {!hasOnePrice && !second && (
            <>
              <BottomNote isHighlighted={false}>
                ou <b>{formatMoney(installmentsTotal)}</b>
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
