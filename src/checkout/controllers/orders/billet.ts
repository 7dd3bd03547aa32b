import { getBoleto, getBoletoMarketplace } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'
import { launchUrl } from '#/platform/launchUrl'
import { openDocument } from '#/user/controllers/openDocument'

/** Opens the shop's own billet as a PDF. Returns false if it can't be loaded. */
export const openBilletPdf = (customer: number, order: string) =>
  openDocument(getBoleto(customer, order), `boleto-${order}.pdf`, 'application/pdf')

/** Looks for the payment slip (boleto) of an order with products of other shops. Its fields are those of `FinishOrderModel`. */
export async function findMarketplaceBillet(customer: number, order: string) {
  const answer = await getBoletoMarketplace(customer, order)
  const billet = answer && read(answer).object('results', parseMarketplaceBillet)
  return { isAnswered: !!answer, billet }
}

function parseMarketplaceBillet(json: unknown) {
  const { text, code } = read(json)
  const bank = '' // only the shop's own billets have one
  return { bank, urlBillet: text('urlPdf'), digitalLine: code('linhaDigitavel'), billetExpiration: text('dataVencimento') }
}

/** Returns false and shows no notice if the address is invalid. */
export function openBilletAddress(address: string) {
  const url = cleanAddress(address)
  const isValid = /^https?:\/\//i.test(url) && URL.canParse(url)
  if (isValid) launchUrl(url)
  return isValid
}

/** Replaces spaces, and removes an HTML tag at the end: "…/boleto 12.pdf<br/>" becomes "…/boleto_12.pdf". */
const cleanAddress = (address: string) => address.trim().replaceAll(' ', '_').replace(/<.*/s, '')
