import { formatDate, parseServerDate } from '#/core/functions/dates'
import { read, required } from '#/core/models/read'
import { formatMoney } from '#/core/utils/money'

export type MyValleysDataModel = ReturnType<typeof MyValleysDataModel.fromDocument>

/** A voucher, which takes an amount or a percentage off one order. */
export const MyValleysDataModel = {
  fromDocument(json: unknown) {
    const { text, code, integer, decimal } = read(json)
    const value = decimal('valorVale')
    return {
      /** The code that the customer enters in the cart. */
      valleyId: required(code('idValeCliente') || null),
      date: formatShortDate(text('dataVale')),
      expirationDate: formatShortDate(text('dataValidade')),
      /** "R$ 25,00" or "15%". */
      discount: integer('porcentagem') ? `${Math.trunc(value)}%` : formatMoney(value),
      /** "LIBERADO PARA USO": can be used. "UTILIZADO": was used. Any other text: can't be used any more. */
      status: text('statusVale'),
    }
  },
}

/** Returns a date in the form dd/MM/yy, and any other text unchanged, because some vouchers have no dates. */
function formatShortDate(text: string) {
  const date = parseServerDate(text)
  return date ? formatDate(date).replace(/\d\d(?=\d\d$)/, '') : text
}
