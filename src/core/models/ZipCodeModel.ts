import { read } from '#/core/models/read'

export type ZipCodeModel = ReturnType<typeof ZipCodeModel.fromJson>

/** The street of a postal code; an empty `cep` means that the code is unknown. */
export const ZipCodeModel = {
  fromJson(json: unknown) {
    const { code, text } = read(json)
    return {
      cep: code('cep'),
      logradouro: text('logradouro'),
      bairro: text('bairro'),
      localidade: text('localidade'),
      uf: text('uf'),
    }
  },
}
