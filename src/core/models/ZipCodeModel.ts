import { read } from '#/core/models/read'

export type ZipCodeModel = ReturnType<typeof ZipCodeModel.fromJson>

/** The address of a postal code. `cep` is empty if the service doesn't know the code. */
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
