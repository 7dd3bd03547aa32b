import { read, required } from '#/core/models/read'

/** An extended warranty that the customer can buy. `periodo` is in months. */
export type GuaranteesModel = ReturnType<typeof GuaranteesModel.fromJson>

export const GuaranteesModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, decimal } = read(json)
    return {
      idGarantia: requiredInteger('idGarantia'),
      periodo: required(integer('periodo') || null), // null throws, so that a list leaves out a warranty for 0 months
      valorGarantiaParcelado: decimal('valorGarantiaParcelado'),
    }
  },
}
