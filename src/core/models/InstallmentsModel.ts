import { read } from '#/core/models/read'

export type InstallmentsModel = ReturnType<typeof InstallmentsModel.fromJson>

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
      /** True for a plan without interest. */
      exibirDetalhesParcela: flag('exibirDetalhesParcela'),
    }
  },
}

export const findLongestInterestFreePlan = (plans: InstallmentsModel[]) => plans.findLast(plan => plan.exibirDetalhesParcela)
