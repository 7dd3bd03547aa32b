/** Returns one line for each product. One that comes in several deliveries has a row in each of them. */
export function mergeLines<Line extends { idProduct: number; quantity: number }>(rows: Line[]) {
  const lines = new Map<number, Line>()
  for (const row of rows) {
    const line = lines.get(row.idProduct)
    lines.set(row.idProduct, line ? { ...line, quantity: line.quantity + row.quantity } : row)
  }
  return [...lines.values()]
}
