import { read } from '#/core/models/read'
import { applyMask, masks } from '#/core/utils/masks'

export type OrderDeliveryAddress = ReturnType<typeof OrderDeliveryAddress.fromJson>

/** Where an order or one of its deliveries goes, as `AddressLines` takes it. */
export const OrderDeliveryAddress = {
  fromJson(json: unknown) {
    const { text, code } = read(json)
    return {
      recipient: text('nomeRazaoSocial'),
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
