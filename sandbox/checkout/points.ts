const DAY = 24 * 60 * 60 * 1000
const daysFromNow = (days: number) => new Date(Date.now() + days * DAY)

/** The kinds of movements, with the codes of the points service. */
const operationCodes = { earned: 4, review: 10, spent: 2, cancelled: 3, pending: 1, expired: 4 }

/** A change of somebody's loyalty points. The balance counts only the kinds "earned", "review" and "spent". */
export interface PointsMovement {
  kind: keyof typeof operationCodes
  points: number
  date: Date
  ends: Date
  description: string
  order?: number
}

export const getOperationCode = ({ kind }: PointsMovement) => operationCodes[kind]

function createMovement(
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

/** The movements by the code of the customer or company, the newest first. */
const movements = new Map<number, PointsMovement[]>([
  [
    1001,
    [
      createMovement('pending', 349, 2, 'Compra no site'),
      createMovement('spent', 500, 20, 'Desconto em compra'),
      createMovement('review', 200, 25, 'Avaliação em vídeo'),
      createMovement('earned', 12_800, 30, 'Compra no site'),
      createMovement('cancelled', 150, 60, 'Compra cancelada'),
      createMovement('expired', 80, 120, 'Compra no site'),
    ],
  ],
  [1006, [createMovement('earned', 900, 12, 'Bonificação de afiliado')]],
  [2001, [createMovement('earned', 48_000, 45, 'Compra no site')]],
])

export const pointsMovements = (customer: number) => movements.get(customer) ?? []

export const getPointsBalance = (customer: number | null) =>
  pointsMovements(customer ?? 0).reduce((sum, { kind, points }) => {
    if (kind === 'spent') return sum - points
    return kind === 'earned' || kind === 'review' ? sum + points : sum
  }, 0)

const addMovements = (customer: number, ...added: PointsMovement[]) =>
  void movements.set(customer, [...added, ...pointsMovements(customer)])

export const rewardPoints = (customer: number, points: number, description: string) =>
  addMovements(customer, createMovement('earned', points, 0, description))

/** Books the points of an order. Those that pay for it leave the balance at once, those that it earns stay pending. */
export function addOrderPoints(customer: number, order: number, spent: number, earned: number) {
  addMovements(customer, createMovement('pending', earned, 0, 'Compra no app, pedido', order))
  if (spent) addMovements(customer, createMovement('spent', spent, 0, 'Desconto no pedido', order))
}

/** Cancels both the points that an order earned and those that paid for it. */
export function cancelPoints(customer: number, order: number) {
  for (const movement of pointsMovements(customer)) if (movement.order === order) movement.kind = 'cancelled'
}
