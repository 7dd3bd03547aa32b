import { applyMask, formatPhone, masks, removeMask } from '#/core/utils/masks'
import { read } from './read'

export type AddressModel = ReturnType<typeof AddressModel.fromJson>

export const AddressModel = {
  fromJson(json: unknown) {
    const { integer, text, code, flag } = read(json)
    const zipCode = removeMask(code('cep'))
    const ddd = code('ddd')
    const number = removeMask(code('telefone'))
    const phone = ddd && number ? ddd + number : ''
    const recipient = text('responsavel')
    return {
      id: integer('id'),
      idClient: integer('codCliente'),
      zipCode,
      zipCodeMasked: applyMask(zipCode, masks.zipCode),
      street: text('logradouro'),
      /** "S/N" or "0" if the building has no number. */
      number: code('numero'),
      neighborhood: text('bairro'),
      city: text('cidade'),
      state: text('estado'),
      complement: text('complemento'),
      ddd,
      /** The area code and the number. Empty if one of them is missing. */
      phone,
      phoneMasked: formatPhone(phone),
      recipient,
      recipientShort: shortenRecipient(recipient),
      additionalInfo: text('informacoesAdicionais'),
      addressType: text('tipoEndereco'),
      isMain: flag('bitPrincipal'),
    }
  },
}

function shortenRecipient(name: string) {
  const [firstWord, secondWord] = name.trim().split(/\s+/)
  if (!secondWord) return name // a name of one word isn't changed, not even to capitals
  return `${firstWord} ${secondWord}`.toUpperCase() // "Maria Aparecida da Silva" becomes "MARIA APARECIDA"
}
