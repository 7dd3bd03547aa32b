import { formatDate, parseServerDate } from '#/core/functions/dates'
import { read } from '#/core/models/read'
import { formatMoney } from '#/core/utils/money'

export type MyValleysDataModel = ReturnType<typeof MyValleysDataModel.fromDocument>

/** A voucher, which takes an amount or a percentage off one order. */
export const MyValleysDataModel = {
  fromDocument(json: unknown) {
    const { text, requiredCode, integer, decimal } = read(json)
    const amountOrPercentage = decimal('valorVale')
    const isPercentage = !!integer('porcentagem')
    return {
      /** The voucher's code, which the customer enters in the cart. */
      valleyId: requiredCode('idValeCliente'),
      date: formatShortDate(text('dataVale')),
      expirationDate: formatShortDate(text('dataValidade')),
      /** "R$ 25,00" or "15%". */
      discount: isPercentage ? `${Math.trunc(amountOrPercentage)}%` : formatMoney(amountOrPercentage),
      /** "LIBERADO PARA USO": can be used. "UTILIZADO": was used. Any other text: can't be used any more. */
      status: text('statusVale'),
    }
  },
}

/** Shortens a date, for example to "10/05/26". Other texts stay as they are, such as the empty dates of some vouchers. */
function formatShortDate(text: string) {
  const date = parseServerDate(text)
  if (!date) return text
  // "10/05/2026" becomes "10/05/26"
  return formatDate(date).replace(/\d\d(\d\d)$/, '$1')
}
