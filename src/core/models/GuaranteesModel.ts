import { read, required } from '#/core/models/read'

/** An extended warranty that the customer can buy. `periodo` is in months. */
export type GuaranteesModel = ReturnType<typeof GuaranteesModel.fromJson>

export const GuaranteesModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, decimal } = read(json)
    return {
      idGarantia: requiredInteger('idGarantia'),
      // 0 months count as a missing value, so that a list leaves out such a warranty
      periodo: required(integer('periodo') || null),
      valorGarantiaParcelado: decimal('valorGarantiaParcelado'),
    }
  },
}
