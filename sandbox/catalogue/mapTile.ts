/** A piece of an invented town, the same at each visit: blocks between streets, and here and there a park. */
export function mapTile(zoom: number, x: number, y: number) {
  const block = 64
  const parts: string[] = []
  for (let row = 0; row < 4; row++)
    for (let column = 0; column < 4; column++) {
      const chance = Math.abs(Math.sin((x * 4 + column) * 12.9898 + (y * 4 + row) * 78.233 + zoom) * 43758.5453) % 1
      const colour = chance > 0.92 ? '#c8e6c0' : chance > 0.5 ? '#ebe6de' : '#f1ede6'
      parts.push(
        `<rect x="${column * block + 4}" y="${row * block + 4}" width="${block - 8}" height="${block - 8}" fill="${colour}"/>`,
      )
    }
  const avenue = x % 3 === 0 ? '<path d="M0 0v256" stroke="#f7d488" stroke-width="16"/>' : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><rect width="256" height="256" fill="#fff"/>${parts.join('')}${avenue}</svg>`
}
