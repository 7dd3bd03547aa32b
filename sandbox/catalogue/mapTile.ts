/** Draws a square of the map of an invented town: blocks between streets, some of them parks. It looks the same each time. */
export function drawMapTile(zoom: number, x: number, y: number) {
  const block = 64
  const parts: string[] = []
  for (let row = 0; row < 4; row++)
    for (let column = 0; column < 4; column++) {
      // a number from 0 to 1 that depends only on the position
      const chance = Math.abs(Math.sin((x * 4 + column) * 12.9898 + (y * 4 + row) * 78.233 + zoom) * 43758.5453) % 1
      parts.push(
        `<rect x="${column * block + 4}" y="${row * block + 4}" width="${block - 8}" height="${block - 8}" fill="${getBlockColour(chance)}"/>`,
      )
    }
  const avenue = x % 3 === 0 ? '<path d="M0 0v256" stroke="#f7d488" stroke-width="16"/>' : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><rect width="256" height="256" fill="#fff"/>${parts.join('')}${avenue}</svg>`
}

function getBlockColour(chance: number) {
  const isPark = chance > 0.92
  if (isPark) return '#c8e6c0'
  return chance > 0.5 ? '#ebe6de' : '#f1ede6'
}
