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

/** Returns the customer's saved cards. `codCliente` is encrypted. */
export const getCards = (codCliente: string) =>
  toResult(post(Environment.urlCheckout, '/mkt/ccx', { codCliente }), answer =>
    answer.parseList('results', json => json as Record<string, string>)?.flatMap(decryptCard),
  )

/** Returns an empty list if the card can't be decrypted, so that the others are still shown. */
function decryptCard(card: Record<string, string>) {
  try {
    const values = encryptedKeys.map(key => [key, decrypted(card[key]!)])
    return [CreditCartModel.fromJson({ id: card.id, ...Object.fromEntries(values) })]
  } catch {
    return []
  }
}

/** Encrypts each value of a card, as `saveCard` needs it. */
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

/** Adds a card to the customer's saved ones. */
export async function saveCard(record: ReturnType<typeof encryptCard>) {
  return readOutcome(await post(Environment.urlCheckout, '/mkt', record))
}

/** Both parameters are encrypted. */
export async function deleteCreditCard(numCartao: string, codCliente: string) {
  return readOutcome(await post(Environment.urlCheckout, '/mkt/ccx/remove', { codCliente, numCartao }, { keepalive: true }))
}

/** Looks up the brand of a card. Never log this URL, because it contains the whole card number. */
export async function getFlagCreditCard(cardNumber: string) {
  const answer = await get(Environment.urlFlagCard, path`/${cardNumber.replace(/[\s-]/g, '')}`).catch(() => undefined)
  const brand = answer?.isOk ? answer.read().object('results', FlagCardModel.fromDocument) : undefined
  return brand ?? FlagCardModel.fromDocument({})
}
