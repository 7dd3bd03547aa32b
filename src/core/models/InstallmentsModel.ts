import { read } from '#/core/models/read'
import { formatDecimal } from '#/core/utils/money'

export type InstallmentsModel = ReturnType<typeof InstallmentsModel.fromJson>

/** An instalment plan, such as "10 x R$ 29,90". */
export const InstallmentsModel = {
  fromJson(json: unknown) {
    const { integer, decimal, flag } = read(json)
    return {
      quantidadeParcelas: integer('quantidadeParcelas', 1),
      valorParcela: decimal('valorParcela'),
      valorTotal: decimal('valorTotal'),
      valorDescontoParcela: decimal('valorDescontoParcela'),
      valorJurosParcela: decimal('valorJurosParcela'),
      porcentagemJurosParcela: decimal('porcentagemJurosParcela'),
      /** In spite of its name, this is true if the plan has no interest. */
      exibirDetalhesParcela: flag('exibirDetalhesParcela'),
    }
  },
}

export const findLongestInterestFreePlan = (plans: InstallmentsModel[]) => plans.findLast(plan => plan.exibirDetalhesParcela)

export function installmentInterest(percentage: number) {
  if (percentage <= 0) return 'sem juros'
  return `com juros de ${formatDecimal(percentage)}% a.m.`
}
