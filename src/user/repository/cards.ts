import { decrypted, encrypted } from '#/core/functions/Functions'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FlagCardModel } from '#/user/models/FlagCardModel'
import { type Outcome, readOutcome } from './outcome'

/** The fields that a saved card has. The service sends each of them encrypted. */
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

/** Returns the customer's saved cards. The caller must encrypt `codCliente`. */
export const getCards = (codCliente: string) =>
  toResult(post(Environment.urlCheckout, '/mkt/ccx', { codCliente }), answer => {
    const encryptedCards = answer.parseList('results', json => json as Record<string, string>)
    // leaves out a card that can't be decrypted, so that the others are still shown
    return encryptedCards?.map(decryptCard).filter(card => card !== undefined)
  })

function decryptCard(card: Record<string, string>) {
  try {
    const fields = encryptedKeys.map(key => [key, decrypted(card[key]!)])
    return CreditCartModel.fromJson({ id: card.id, ...Object.fromEntries(fields) })
  } catch {
    return undefined
  }
}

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

export async function saveCard(record: ReturnType<typeof encryptCard>) {
  return readOutcome(await post(Environment.urlCheckout, '/mkt', record))
}

/** Removes a saved card. The caller must encrypt both parameters. */
export async function deleteCreditCard(numCartao: string, codCliente: string): Promise<Outcome | undefined> {
  const answer = await post(Environment.urlCheckout, '/mkt/ccx/remove', { codCliente, numCartao }, { keepalive: true })
  return answer.isSuccess ? { isAccepted: true } : readOutcome(answer) // a refusal may contain a reason
}

/** Looks up the brand of a card. Never log the address of this request, because it contains the whole card number. */
export async function getFlagCreditCard(cardNumber: string) {
  const unknownBrand = FlagCardModel.fromDocument({})
  const digits = cardNumber.replace(/[\s-]/g, '')
  const answer = await get(Environment.urlFlagCard, path`/${digits}`).catch(() => undefined)
  if (!answer?.isOk) return unknownBrand
  return answer.read().object('results', FlagCardModel.fromDocument) ?? unknownBrand
}
