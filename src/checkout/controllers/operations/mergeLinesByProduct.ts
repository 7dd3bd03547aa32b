/**
 * Adds up the quantities of each product, because the service lists a product once for each delivery. All other fields come from
 * the product's first row.
 */
export function mergeLinesByProduct<Line extends { idProduct: number; quantity: number }>(rows: Line[]) {
  const lines = new Map<number, Line>()
  for (const row of rows) {
    const line = lines.get(row.idProduct)
    lines.set(row.idProduct, line ? { ...line, quantity: line.quantity + row.quantity } : row)
  }
  return [...lines.values()]
}
