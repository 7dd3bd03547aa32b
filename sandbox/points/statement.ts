/*
 * Answers with a buyer's points balance and movements, each amount both in points and in reais. An
 * unknown buyer gets a 404 before any points are read. The amounts and dates become texts through
 * the two formatters at the end.
 */
import { Hono } from 'hono'
import { getOperationCode, getPointsBalance, type PointsMovement, pointsMovements } from '../checkout/points'
import { findBuyer } from '../client/buyers'
import { refused } from '../client/outcomes'
import { formatDay } from '../clock'

/** Returns the loyalty points of a customer or a company: the balance, and each time points were added or used. */
export const statement = new Hono().get('/pontos/extrato/:code', c => {
  const code = Number(c.req.param('code'))
  if (!findBuyer(code)) return c.json(refused('Cliente não encontrado'), 404)
  const total = getPointsBalance(code)
  // A balance of 12345 points gives "123,45", without a currency sign.
  const resumo = { totalLiberado: total, valorTotalLiberado: formatAsReais(total) }
  return c.json({ results: { response: true, value: { resumo, extrato: pointsMovements(code).map(toMovementJson) } } })
})

/**
 * Points for a review are shown as an ordinary credit. The Record type makes the compiler ask for
 * a label when a new kind is added.
 */
const operationTypes: Record<PointsMovement['kind'], string> = {
  earned: 'Crédito',
  review: 'Crédito',
  spent: 'Débito',
  cancelled: 'Cancelado',
  pending: 'Em Liberação',
  expired: 'Expirado',
}

/**
 * `liberado` only rules out pending and cancelled movements, so spent and expired ones count as
 * released too.
 */
const toMovementJson = (movement: PointsMovement) => ({
  tipoOperacao: operationTypes[movement.kind],
  idOperacao: getOperationCode(movement),
  pontos: movement.points,
  valor: formatAsReais(movement.points),
  dataCriacao: formatDayWithDashes(movement.date),
  validade: formatDayWithDashes(movement.ends),
  descricaoOperacao: movement.description,
  codPedido: movement.order,
  expirado: movement.kind === 'expired',
  liberado: movement.kind !== 'pending' && movement.kind !== 'cancelled',
})

/** 100 points are worth R$ 1. */
const formatAsReais = (points: number) => (points / 100).toFixed(2).replace('.', ',')

/** Example: "10-05-2026" */
const formatDayWithDashes = (day: Date) => formatDay(day).replaceAll('/', '-')
