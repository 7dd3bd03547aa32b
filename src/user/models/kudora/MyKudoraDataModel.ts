import { read } from '#/core/models/read'
import { formatMoney } from '#/core/utils/money'

export type MyKudoraDataModel = ReturnType<typeof MyKudoraDataModel.fromDocument>
export type PointsMovement = ReturnType<typeof parsePointsMovement>

/** A customer's loyalty points. `extract` lists when and how they were earned, spent or lost. */
export const MyKudoraDataModel = {
  fromDocument(json: unknown) {
    // for example `{ resumo: { totalLiberado: 120 }, extrato: [movement, movement] }`
    const { object, list } = read(json)
    return {
      /** How many points the customer can spend now. */
      totalReleased: object('resumo', summary => read(summary).integer('totalLiberado')) ?? 0,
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
  const amount = Number(text.replace(',', '.')) // 0 if the text is empty
  const isNumber = !Number.isNaN(amount)
  return isNumber ? formatMoney(amount) : text
}

/** Turns "10-05-2026T…" into "10/05/2026". */
const formatDay = (text: string) => text.replaceAll('-', '/').slice(0, 10)
