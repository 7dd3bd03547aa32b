import { read } from '#/core/models/read'

export type SectorModel = ReturnType<typeof SectorModel.fromJson>

/** The third level of the catalogue, below a sub-category. */
export const SectorModel = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return { codSetor: integer('codSetor'), nome: text('nome') }
  },
}
