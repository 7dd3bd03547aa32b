import { read } from '#/core/models/read'
import { openFile } from '#/platform/files'
import { launchUrl } from '#/platform/launchUrl'
import { getBoleto, getBoletoMarketplace } from '#/user/repository/charges'

/** The store's own billet, as a file. Whether it could be had. */
export async function openBoleto(customer: number, order: string) {
  const file = await getBoleto(customer, order)
  if (!file?.length) return false
  openFile(new File([file], `boleto-${order}.pdf`, { type: 'application/pdf' }))
  return true
}

/** The billet of an order with goods of other shops, under the names of the `FinishOrderModel`; none while there is none. */
export async function findMarketplaceBillet(customer: number, order: string) {
  const answer = await getBoletoMarketplace(customer, order)
  return read(answer).inner('results', billet => {
    const { text, code } = read(billet)
    return { bank: '', urlBillet: text('urlPdf'), digitalLine: code('linhaDigitavel'), billetExpiration: text('dataVencimento') }
  })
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
