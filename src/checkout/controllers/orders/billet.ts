import { getBoleto, getBoletoMarketplace } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'
import { addMissingProtocol, launchUrl } from '#/platform/launchUrl'
import { openDocument } from '#/user/controllers/openDocument'

/** Returns false if the billet (payment slip) can't be loaded. */
export const openBilletPdf = (customer: number, order: string) =>
  openDocument(getBoleto(customer, order), `boleto-${order}.pdf`, 'application/pdf')

/**
 * Loads the billet (payment slip) of an order with products of other shops. If the service fails, `isAnswered` is false. If there
 * is no billet yet, `billet` is undefined. Its fields are named as in `FinishOrderModel`, so that they can be copied there.
 */
export async function findMarketplaceBillet(customer: number, order: string) {
  const answer = await getBoletoMarketplace(customer, order)
  const billet = answer && read(answer).object('results', parseMarketplaceBillet)
  return { isAnswered: !!answer, billet }
}

function parseMarketplaceBillet(json: unknown) {
  const { text, code } = read(json) // each of them reads one field
  const bank = '' // the service names the bank only for the shop's own billets
  return { bank, urlBillet: text('urlPdf'), digitalLine: code('linhaDigitavel'), billetExpiration: text('dataVencimento') }
}

/** Opens a billet in the browser. If its address is invalid, returns false and shows no notice. */
export function openBilletUrl(address: string) {
  const url = cleanAddress(address)
  const isValid = /^https?:\/\//i.test(url) && URL.canParse(url)
  if (isValid) launchUrl(url)
  return isValid
}

/**
 * Replaces spaces, removes an HTML tag at the end, and adds a missing "https://": "www.banco.example/boleto 12.pdf<br/>" becomes
 * "https://www.banco.example/boleto_12.pdf".
 */
const cleanAddress = (address: string) => addMissingProtocol(address.trim().replaceAll(' ', '_').replace(/<.*/s, ''))
