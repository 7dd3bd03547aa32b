import { scope } from '#/appConfig/scope'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'

/** The plan with that many instalments. A refused payment loads the plans anew: the amounts may be others. */
export const findPlan = (count: number) =>
  scope.checkoutController.installments.find(({ quantidadeParcelas }) => quantidadeParcelas === count)

/** A copy of the card, to be paid with in that plan. */
export const withPlan = (card: CreditCartModel, plan: InstallmentsModel) =>
  CreditCartModel.of({
    ...card,
    installmentQuantity: plan.quantidadeParcelas,
    installmentValue: plan.valorParcela,
    discountParc: plan.valorDescontoParcela,
    total: plan.valorTotal,
    interestValueInstallments: plan.valorJurosParcela,
  })
