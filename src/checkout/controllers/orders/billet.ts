import { getBoleto, getBoletoMarketplace } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'
import { launchUrl } from '#/platform/launchUrl'
import { openDocument } from '#/user/controllers/openDocument'

/** The store's own billet, as a file. Whether it could be had. */
export const openBoleto = (customer: number, order: string) =>
  openDocument(getBoleto(customer, order), `boleto-${order}.pdf`, 'application/pdf')

/** The billet of an order with goods of other shops, under the names of the `FinishOrderModel`; null while there is none. */
export async function findMarketplaceBillet(customer: number, order: string) {
  const answer = await getBoletoMarketplace(customer, order)
  if (!answer) return
  const billet = read(answer).object('results', billet => {
    const { text, code } = read(billet)
    return { bank: '', urlBillet: text('urlPdf'), digitalLine: code('linhaDigitavel'), billetExpiration: text('dataVencimento') }
  })
  return billet ?? null
}

/** Opens the address of a billet. Whether it leads anywhere: the notice is the caller's. */
export function openBilletAddress(address: string) {
  // some come with blanks, or with a tag at their end
  const clean = address
    .trim()
    .replaceAll(' ', '_')
    .replace(/(?<=.)<.*/s, '')
  if (!/^https?:\/\//i.test(clean) || !URL.canParse(clean)) return false
  launchUrl(clean)
  return true
}
