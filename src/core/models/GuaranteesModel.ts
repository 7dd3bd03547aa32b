import { read, required } from '#/core/models/read'

/** An extended warranty on offer; `periodo` counts months. */
export type GuaranteesModel = ReturnType<typeof GuaranteesModel.fromJson>

export const GuaranteesModel = {
  fromJson(json: unknown) {
    const { integer, decimal, flag } = read(json)
    return {
      idGarantia: required(integer('idGarantia', null)),
      periodo: required(integer('periodo', null)),
      valorGarantia: decimal('valorGarantia'),
      valorGarantiaParcelado: decimal('valorGarantiaParcelado'),
      selecionada: flag('selecionada'),
    }
  },
}
