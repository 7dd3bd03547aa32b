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
  const { text, code, integer, flag } = read(json)
  return {
    /** Shown to the customer, for example "Crédito". */
    kind: text('tipoOperacao'),
    /** The service's code for what has happened. The customer filters the movements by it. */
    operation: integer('idOperacao'),
    points: integer('pontos'),
    // the service sends a text such as "3,49"
    value: formatAmount(code('valor')),
    receivedDate: formatDay(text('dataCriacao')),
    expiryDate: formatDay(text('validade')),
    description: `${text('descricaoOperacao')} ${code('codPedido')}`.trim(),
    hasExpired: flag('expirado'),
    isReleased: flag('liberado'),
  }
}

/** Turns "3,49" into "R$ 3,49". Returns a text that isn't a number unchanged. */
function formatAmount(text: string) {
  const amount = Number(text.replace(',', '.'))
  return Number.isNaN(amount) ? text : formatMoney(amount)
}

/** Turns "10-05-2026T…" into "10/05/2026". */
const formatDay = (text: string) => text.replaceAll('-', '/').slice(0, 10)
