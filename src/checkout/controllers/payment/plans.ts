import { scope } from '#/appConfig/scope'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'

/** Returns the current plan with that many instalments. Don't keep it, because its amounts may change after a refused payment. */
export const findPlan = (count: number) =>
  scope.checkoutController.installments.find(({ quantidadeParcelas }) => quantidadeParcelas === count)

export const toCardWithPlan = (card: CreditCartModel, plan: InstallmentsModel) =>
  CreditCartModel.create({
    ...card,
    installmentQuantity: plan.quantidadeParcelas,
    installmentValue: plan.valorParcela,
    discountParc: plan.valorDescontoParcela,
    total: plan.valorTotal,
    interestValueInstallments: plan.valorJurosParcela,
  })
