import { read } from '#/core/models/read'
import { money } from '#/core/utils/money'

export type MyKudoraDataModel = ReturnType<typeof MyKudoraDataModel.fromDocument>
export type PointsMovement = ReturnType<typeof movement>

/** The balance of loyalty points, and what led to it. */
export const MyKudoraDataModel = {
  fromDocument(json: unknown) {
    const { inner, list } = read(json)
    return {
      totalReleased: inner('resumo', summary => read(summary).integer('totalLiberado')) ?? 0,
      extract: list('extrato', movement),
    }
  },
}

function movement(json: unknown) {
  const { text, code, integer, flag } = read(json)
  return {
    kind: text('tipoOperacao'),
    operation: integer('idOperacao'),
    points: integer('pontos'),
    value: amountOf(code('valor')),
    received: dayOf(text('dataCriacao')),
    ends: dayOf(text('validade')),
    description: `${text('descricaoOperacao')} ${code('codPedido')}`.trim(),
    hasExpired: flag('expirado'),
    isReleased: flag('liberado'),
  }
}

/** "3,49" -> "R$ 3,49"; what is no number stays as it came. */
function amountOf(text: string) {
  const amount = Number(text.replace(',', '.'))
  return Number.isNaN(amount) ? text : money(amount)
}

/** "10-05-2026T…" -> "10/05/2026" */
const dayOf = (text: string) => text.replaceAll('-', '/').slice(0, 10)
