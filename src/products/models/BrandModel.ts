import { read } from '#/core/models/read'

export type BrandModel = ReturnType<typeof BrandModel.fromJson>

/** A brand that a filter panel offers. Its keys are different for sub-categories and for sectors. */
export const BrandModel = {
  fromJson(json: unknown) {
    const { integer, text, has } = read(json)
    return has('codMarca')
      ? { brandId: integer('codMarca'), brandName: text('marca') }
      : { brandId: integer('codigo'), brandName: text('nome') }
  },
}
