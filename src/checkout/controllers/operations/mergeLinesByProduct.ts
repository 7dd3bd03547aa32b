/**
 * Returns one line for each product, with the sum of its quantities. The service's answers repeat a product in each delivery that
 * contains some of its units.
 */
export function mergeLinesByProduct<Line extends { idProduct: number; quantity: number }>(rows: Line[]) {
  const lines = new Map<number, Line>()
  for (const row of rows) {
    const line = lines.get(row.idProduct)
    lines.set(row.idProduct, line ? { ...line, quantity: line.quantity + row.quantity } : row)
  }
  return [...lines.values()]
}
