const DAY = 24 * 60 * 60 * 1000
const daysFromNow = (days: number) => new Date(Date.now() + days * DAY)

const kinds = { earned: 4, review: 10, spent: 2, cancelled: 3, pending: 1, expired: 4 }

/** A change of somebody's loyalty points. Only what was earned and what was spent counts towards the balance. */
export interface PointsMovement {
  kind: keyof typeof kinds
  points: number
  date: Date
  ends: Date
  description: string
  order?: number
}

export const getOperationCode = ({ kind }: PointsMovement) => kinds[kind]

function movement(
  kind: PointsMovement['kind'],
  points: number,
  daysAgo: number,
  description: string,
  order?: number,
): PointsMovement {
  return {
    kind,
    points,
    date: daysFromNow(-daysAgo),
    ends: daysFromNow(kind === 'expired' ? -3 : 90 - daysAgo),
    description,
    order,
  }
}

/** By customer code, the newest first. A company has its own; who isn't named has none. */
const movements = new Map<number, PointsMovement[]>([
  [
    1001,
    [
      movement('pending', 349, 2, 'Compra no site'),
      movement('spent', 500, 20, 'Desconto em compra'),
      movement('review', 200, 25, 'Avaliação em vídeo'),
      movement('earned', 12_800, 30, 'Compra no site'),
      movement('cancelled', 150, 60, 'Compra cancelada'),
      movement('expired', 80, 120, 'Compra no site'),
    ],
  ],
  [1006, [movement('earned', 900, 12, 'Bonificação de afiliado')]],
  [2001, [movement('earned', 48_000, 45, 'Compra no site')]],
])

export const pointsMovements = (customer: number) => movements.get(customer) ?? []

export const getPointsBalance = (customer: number | null) =>
  pointsMovements(customer ?? 0).reduce((sum, { kind, points }) => {
    if (kind === 'spent') return sum - points
    return kind === 'earned' || kind === 'review' ? sum + points : sum
  }, 0)

const add = (customer: number, ...news: PointsMovement[]) => void movements.set(customer, [...news, ...pointsMovements(customer)])

export const rewardPoints = (customer: number, points: number, description: string) =>
  add(customer, movement('earned', points, 0, description))

/** An order takes the points that pay for it at once; what it earns is released later. */
export function addOrderPoints(customer: number, order: number, spent: number, earned: number) {
  add(customer, movement('pending', earned, 0, 'Compra no app, pedido', order))
  if (spent) add(customer, movement('spent', spent, 0, 'Desconto no pedido', order))
}

export function cancelPoints(customer: number, order: number) {
  for (const each of pointsMovements(customer)) if (each.order === order) each.kind = 'cancelled'
}
