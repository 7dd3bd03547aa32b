import { decrypted } from '#/core/functions/Functions'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { CreditCartModel } from '#/user/models/CreditCartModel'

const encipheredKeys = [
  'codCliente',
  'bandeiraCartao',
  'numeroCartao',
  'mesCartao',
  'anoCartao',
  'nomeCartao',
  'documentoCartao',
  'telefoneCartao',
  'bandeiraClass',
  'slugCartao',
]

/** The saved cards, for the customer's enciphered code. A card that doesn't decipher is left out. */
export async function getCards(codCliente: string) {
  const answer = await post(Environment.urlCheckout, '/mkt/ccx', { codCliente })
  if (!answer.isOk) return []
  return (answer.list('results', json => json as Record<string, string>) ?? []).flatMap(card => {
    try {
      const values = encipheredKeys.map(key => [key, decrypted(card[key]!)])
      return [CreditCartModel.fromJson({ id: card.id, ...Object.fromEntries(values) })]
    } catch {
      return []
    }
  })
}
