import { read } from '#/core/models/read'

export type BrandModel = ReturnType<typeof BrandModel.fromJson>

/** A brand in a filter panel. */
export const BrandModel = {
  fromJson(json: unknown) {
    const { integer, text, has } = read(json)
    // the brands of a sub-category and those of a sector come with different JSON keys
    return has('codMarca')
      ? { brandId: integer('codMarca'), brandName: text('marca') }
      : { brandId: integer('codigo'), brandName: text('nome') }
  },
}
