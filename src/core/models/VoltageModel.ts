import { read, required } from '#/core/models/read'

export const VoltageModel = {
  fromJson(json: unknown) {
    const { integer, code } = read(json)
    return {
      /** The product code of this variant. */
      id: required(integer('id', null)),
      tensao: code('tensao').trim().split(' ')[0]!,
    }
  },
}
