import { read } from '#/core/models/read'

export type SectorModel = ReturnType<typeof SectorModel.fromJson>

/** A part of a sub-category: the third level of the catalogue. */
export const SectorModel = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return { codSetor: integer('codSetor'), nome: text('nome') }
  },
}
