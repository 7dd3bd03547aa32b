import { read } from '#/core/models/read'

export type SpecModel = ReturnType<typeof SpecModel.fromJson>

export const SpecModel = {
  /** The voltages that the product is sold in. */
  fromJson: (json: unknown) => ({ volts: read(json).list('volts', String) }),
}
