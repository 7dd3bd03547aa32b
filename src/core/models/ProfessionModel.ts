/*
 * Reads a profession; its `id` becomes a text even if a number is sent.
 */
import { read } from '#/core/models/read'

export type ProfessionModel = ReturnType<typeof ProfessionModel.fromJson>

export const ProfessionModel = {
  fromJson(json: unknown) {
    const { code, text } = read(json)
    return { id: code('id'), profissao: text('profissao') }
  },
}
