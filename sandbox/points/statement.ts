import { Hono } from 'hono'
import { getOperationCode, getPointsBalance, type PointsMovement, pointsMovements } from '../checkout/points'
import { findBuyer } from '../client/buyers'
import { refused } from '../client/outcomes'
import { formatDay } from '../clock'

/** What became of somebody's loyalty points. */
export const statement = new Hono().get('/pontos/extrato/:code', c => {
  const code = Number(c.req.param('code'))
  if (!findBuyer(code)) return c.json(refused('Cliente não encontrado'), 404)
  const total = getPointsBalance(code)
  const resumo = { totalLiberado: total, valorTotalLiberado: inReais(total) }
  return c.json({ results: { response: true, value: { resumo, extrato: pointsMovements(code).map(movementJson) } } })
})

const names: Record<PointsMovement['kind'], string> = {
  earned: 'Crédito',
  review: 'Crédito',
  spent: 'Débito',
  cancelled: 'Cancelado',
  pending: 'Em Liberação',
  expired: 'Expirado',
}

const movementJson = (movement: PointsMovement) => ({
  tipoOperacao: names[movement.kind],
  idOperacao: getOperationCode(movement),
  pontos: movement.points,
  valor: inReais(movement.points),
  dataCriacao: withDashes(movement.date),
  validade: withDashes(movement.ends),
  descricaoOperacao: movement.description,
  codPedido: movement.order,
  expirado: movement.kind === 'expired',
  liberado: movement.kind !== 'pending' && movement.kind !== 'cancelled',
})

/** A hundred points are worth one real. */
const inReais = (points: number) => (points / 100).toFixed(2).replace('.', ',')

/** dd-MM-yyyy */
const withDashes = (day: Date) => formatDay(day).replaceAll('/', '-')
