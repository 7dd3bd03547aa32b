import { read } from '#/core/models/read'
import { formatMoney } from '#/core/utils/money'

export type MyKudoraDataModel = ReturnType<typeof MyKudoraDataModel.fromDocument>
export type PointsMovement = ReturnType<typeof parsePointsMovement>

/** A customer's loyalty points. `extract` lists when and how they were earned, spent or lost. */
export const MyKudoraDataModel = {
  fromDocument(json: unknown) {
    // for example `{ resumo: { totalLiberado: 120 }, extrato: [movement, movement] }`
    const { object, list } = read(json)
    const summary = object('resumo', read)
    return {
      /** How many points the customer can spend now. */
      totalReleased: summary?.integer('totalLiberado') ?? 0,
      extract: list('extrato', parsePointsMovement),
    }
  },
}

function parsePointsMovement(json: unknown) {
  const { text, code: textOrNumber, integer, flag } = read(json)
  return {
    /** Shown to the customer, for example "Crédito". */
    kind: text('tipoOperacao'),
    /** The service's code for the kind of movement, for example 2 for spent points. The customer filters by it. */
    operation: integer('idOperacao'),
    points: integer('pontos'),
    value: formatAmount(textOrNumber('valor')),
    receivedDate: formatDay(text('dataCriacao')),
    expiryDate: formatDay(text('validade')),
    description: `${text('descricaoOperacao')} ${textOrNumber('codPedido')}`.trim(),
    hasExpired: flag('expirado'),
    isReleased: flag('liberado'),
  }
}

function formatAmount(text: string) {
  // "3,49" becomes "R$ 3,49", an empty text becomes "R$ 0,00", and a text that isn't a number stays as it is
  const amount = Number(text.replace(',', '.'))
  return Number.isNaN(amount) ? text : formatMoney(amount)
}

/** Turns "10-05-2026T…" into "10/05/2026". */
const formatDay = (text: string) => text.replaceAll('-', '/').slice(0, 10)
