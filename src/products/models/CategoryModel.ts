/*
 * Turns a category's JSON, with the keys `codigo`, `nome` and `slug`, into a typed object.
 */
import { read } from '#/core/models/read'

export type CategoryModel = ReturnType<typeof CategoryModel.fromJson>

export const CategoryModel = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return { idCategory: integer('codigo'), name: text('nome'), slug: text('slug') }
  },
}
