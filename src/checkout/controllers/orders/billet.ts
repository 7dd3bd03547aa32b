import { getBoleto, getBoletoMarketplace } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'
import { launchUrl } from '#/platform/launchUrl'
import { openDocument } from '#/user/controllers/openDocument'

/** Opens the shop's own billet as a PDF. Returns false if it can't be loaded. */
export const openBilletPdf = (customer: number, order: string) =>
  openDocument(getBoleto(customer, order), `boleto-${order}.pdf`, 'application/pdf')

/**
 * Returns the billet of an order with products of other shops, in the fields of `FinishOrderModel`. Returns null if there is no
 * billet yet, and undefined if the service doesn't answer.
 */
export async function findMarketplaceBillet(customer: number, order: string) {
  const answer = await getBoletoMarketplace(customer, order)
  if (!answer) return
  const billet = read(answer).object('results', billet => {
    const { text, code } = read(billet)
    return { bank: '', urlBillet: text('urlPdf'), digitalLine: code('linhaDigitavel'), billetExpiration: text('dataVencimento') }
  })
  return billet ?? null
}

/** Returns false and shows no notice if the address is invalid. */
export function openBilletAddress(address: string) {
  // Some addresses contain spaces, or an HTML tag at the end.
  const url = address
    .trim()
    .replaceAll(' ', '_')
    .replace(/(?<=.)<.*/s, '')
  const isValid = /^https?:\/\//i.test(url) && URL.canParse(url)
  if (!isValid) return false
  launchUrl(url)
  return true
}
