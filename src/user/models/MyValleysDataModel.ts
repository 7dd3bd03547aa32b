import { formatDate, parseServerDate } from '#/core/functions/dates'
import { read, required } from '#/core/models/read'
import { formatMoney } from '#/core/utils/money'

export type MyValleysDataModel = ReturnType<typeof MyValleysDataModel.fromDocument>

/** A voucher: store credit, or per cent off, for one order. */
export const MyValleysDataModel = {
  fromDocument(json: unknown) {
    const { text, code, integer, decimal } = read(json)
    const value = decimal('valorVale')
    return {
      /** The code that the cart takes. */
      valleyId: required(code('idValeCliente') || null),
      date: shortDate(text('dataVale')),
      expirationDate: shortDate(text('dataValidade')),
      /** "R$ 25,00" or "15%". */
      discount: integer('porcentagem') ? `${Math.trunc(value)}%` : formatMoney(value),
      /** "LIBERADO PARA USO", "UTILIZADO"; anything else has ended. */
      status: text('statusVale'),
    }
  },
}

/** dd/MM/yy; what can't be read stays as it came. Some vouchers have no dates. */
function shortDate(text: string) {
  const date = parseServerDate(text)
  return date ? formatDate(date).replace(/\d\d(?=\d\d$)/, '') : text
}
