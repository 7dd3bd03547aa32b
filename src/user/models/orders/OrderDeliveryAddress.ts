import { read } from '#/core/models/read'
import { applyMask, masks } from '#/core/utils/masks'

export type OrderDeliveryAddress = ReturnType<typeof OrderDeliveryAddress.fromJson>

/** The address of an order or of one delivery, with the fields that `AddressLines` shows. */
export const OrderDeliveryAddress = {
  fromJson(json: unknown) {
    const { text, code } = read(json)
    return {
      recipient: text('nomeRazaoSocial'),
      /** Show this only for a company. For a person, the service sends another number (CPF), which doesn't fit the mask. */
      cnpjMasked: applyMask(code('cpfCnpj'), masks.cnpj),
      street: text('endereco'),
      number: code('numero'),
      complement: text('complemento'),
      neighborhood: text('bairro'),
      city: text('cidade'),
      state: text('estado'),
      zipCodeMasked: applyMask(code('cep'), masks.zipCode),
    }
  },
}
