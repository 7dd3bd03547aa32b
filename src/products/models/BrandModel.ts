import { read } from '#/core/models/read'

export type BrandModel = ReturnType<typeof BrandModel.fromJson>

/** A brand in a filter panel. The JSON keys for the brands of a sub-category differ from those for the brands of a sector. */
export const BrandModel = {
  fromJson(json: unknown) {
    const { integer, text, has } = read(json)
    return has('codMarca')
      ? { brandId: integer('codMarca'), brandName: text('marca') }
      : { brandId: integer('codigo'), brandName: text('nome') }
  },
}
