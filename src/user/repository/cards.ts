import { decrypted, encrypted } from '#/core/functions/Functions'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FlagCardModel } from '#/user/models/FlagCardModel'
import { readOutcome } from './outcome'

const encryptedKeys = [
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

/** The saved cards, for the customer's enciphered code. */
export const getCards = (codCliente: string) =>
  toResult(post(Environment.urlCheckout, '/mkt/ccx', { codCliente }), answer =>
    answer.list('results', json => json as Record<string, string>)?.flatMap(decryptCard),
  )

/** A card that doesn't decipher is left out. */
function decryptCard(card: Record<string, string>) {
  try {
    const values = encryptedKeys.map(key => [key, decrypted(card[key]!)])
    return [CreditCartModel.fromJson({ id: card.id, ...Object.fromEntries(values) })]
  } catch {
    return []
  }
}

/** A card as the service takes it to keep it: every value enciphered. */
export const encryptCard = (card: CreditCartModel, customer: number) => ({
  codCliente: encrypted(String(customer)),
  bandeiraCartao: encrypted(card.flagCard),
  numeroCartao: encrypted(card.cardNumber),
  mesCartao: encrypted(card.monthCard),
  anoCartao: encrypted(card.yearCard),
  nomeCartao: encrypted(card.nameCard),
  documentoCartao: encrypted(card.cardDocument),
  telefoneCartao: encrypted(card.phoneCard),
})

/** Keeps a card among the customer's saved ones. */
export async function saveCard(record: ReturnType<typeof encryptCard>) {
  return readOutcome(await post(Environment.urlCheckout, '/mkt', record))
}

/** Takes both enciphered. */
export async function deleteCreditCard(numCartao: string, codCliente: string) {
  return readOutcome(await post(Environment.urlCheckout, '/mkt/ccx/remove', { codCliente, numCartao }, { keepalive: true }))
}

/** The address carries the whole card number: it may stand in no log. */
export async function getFlagCreditCard(cardNumber: string) {
  const answer = await get(Environment.urlFlagCard, path`/${cardNumber.replace(/[\s-]/g, '')}`).catch(() => undefined)
  return (answer?.isOk && answer.read().object('results', FlagCardModel.fromDocument)) || FlagCardModel.fromDocument({})
}
