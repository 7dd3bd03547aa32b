/** Loyalty points by customer code; who isn't named has none. */
export const points = new Map([
  [1001, 12_500],
  [1002, 48_000],
  [1006, 900],
])

export const pointsOf = (customer: number | null) => (customer && points.get(customer)) || 0
