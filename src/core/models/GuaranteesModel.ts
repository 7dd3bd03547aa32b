import { read, required } from '#/core/models/read'

/** An extended warranty that the customer can buy. `periodo` is in months. */
export type GuaranteesModel = ReturnType<typeof GuaranteesModel.fromJson>

export const GuaranteesModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, decimal } = read(json)
    return {
      idGarantia: requiredInteger('idGarantia'),
      // `|| null` makes `required` throw for 0 months too: `readUsableEntries` then leaves this warranty out of the list
      periodo: required(integer('periodo') || null),
      valorGarantiaParcelado: decimal('valorGarantiaParcelado'),
    }
  },
}
