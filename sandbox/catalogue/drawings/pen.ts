/** What makes the pictures of two products of one kind differ. All texts are centred on (x, y) and fit into width × height. */
export interface Ink {
  /** 0, 1 or 2: each drawing may use it for a small difference. */
  variant: number
  /** Writes the name of the brand. */
  label(x: number, y: number, width: number, height: number, colour?: string): string
  /** Writes any other text, such as the figures on a display. */
  write(text: string, x: number, y: number, width: number, height: number, colour?: string): string
  /** Writes the size of the product, such as "18V" or "10 t". Empty if it has none. */
  measure(x: number, y: number, width: number, height: number, colour?: string): string
}

/** Draws one kind of product as SVG elements, in an area of 400 × 400. */
export type Drawing = (ink: Ink) => string

// These colours refer to gradients. Each picture must contain them once: see `definePaints`.
export const BODY = 'url(#body)'
export const SHADE = 'url(#shade)'
export const TRIM = 'url(#trim)'
export const RUBBER = 'url(#rubber)'
export const STEEL = 'url(#steel)'
export const BAR = 'url(#bar)'
export const WOOD = 'url(#wood)'
export const GLASS = 'url(#glass)'
export const INK = '#23272e'
export const GREY = '#8d959e'
export const PALE = '#dfe4e9'

export const path = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}"${more && ` ${more}`}/>`
export const stroke = (d: string, colour: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${more && ` ${more}`}/>`
export const box = (x: number, y: number, width: number, height: number, fill: string, radius = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}"${radius ? ` rx="${radius}"` : ''} fill="${fill}"/>`
export const disc = (x: number, y: number, radius: number, fill: string) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`
export const oval = (x: number, y: number, rx: number, ry: number, fill: string) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`
export const ring = (x: number, y: number, radius: number, colour: string, width: number) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"/>`
export const repeat = (times: number, draw: (index: number) => string) =>
  Array.from({ length: times }, (_, i) => draw(i)).join('')
export const turn = (degrees: number, x: number, y: number, drawing: string) =>
  `<g transform="rotate(${degrees} ${x} ${y})">${drawing}</g>`
export const place = (x: number, y: number, scale: number, drawing: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${drawing}</g>`
/** Draws a light line that makes a surface look round. */
export const shine = (d: string, width = 5, opacity = 0.35) => stroke(d, '#fff', width, `opacity="${opacity}"`)
/** Draws a soft shadow under a product that stands on the ground. */
export const groundShadow = (x: number, y: number, rx: number) => oval(x, y, rx, Math.max(7, rx / 11), 'url(#floor)')

/** Draws a round saw blade. */
export function blade(x: number, y: number, radius: number, teeth: number): string {
  const points = Array.from({ length: teeth * 2 }, (_, i) => {
    const angle = (Math.PI * i) / teeth
    const reach = i % 2 ? radius * 0.92 : radius
    return `${(x + Math.cos(angle) * reach).toFixed(1)} ${(y + Math.sin(angle) * reach).toFixed(1)}`
  })
  return (
    path(`M${points.join('L')}Z`, STEEL) +
    ring(x, y, radius * 0.7, '#9aa3ac', 1.5) +
    disc(x, y, radius * 0.2, GREY) +
    disc(x, y, radius * 0.08, INK)
  )
}

/** Returns the path of a hexagon. */
export function hexagon(x: number, y: number, radius: number): string {
  const corner = (i: number) =>
    `${(x + Math.cos((Math.PI * i) / 3) * radius).toFixed(1)} ${(y + Math.sin((Math.PI * i) / 3) * radius).toFixed(1)}`
  return `M${[0, 1, 2, 3, 4, 5].map(corner).join('L')}Z`
}

function defineGradient(id: string, stops: string[], { isHorizontal = false } = {}): string {
  const end = isHorizontal ? 'x2="1" y2="0"' : 'x2="0" y2="1"'
  const step = 100 / (stops.length - 1)
  return `<linearGradient id="${id}" ${end}>${stops.map((colour, i) => `<stop offset="${Math.round(i * step)}%" stop-color="${colour}"/>`).join('')}</linearGradient>`
}

/** Makes a colour such as "#1357a6" lighter or darker. A `share` of 1 gives white, -1 gives black. */
export function tint(colour: string, share: number): string {
  const target = share > 0 ? 255 : 0
  const mix = (position: number) => {
    const part = Number.parseInt(colour.slice(position, position + 2), 16)
    return Math.round(part + (target - part) * Math.abs(share))
      .toString(16)
      .padStart(2, '0')
  }
  return `#${mix(1)}${mix(3)}${mix(5)}`
}

/** Defines the gradients that the drawings use, in the colours of a brand. */
export function definePaints(colour: string, accent: string): string {
  return `<defs>${[
    defineGradient('body', [tint(colour, 0.22), colour, tint(colour, -0.2)]),
    defineGradient('shade', [tint(colour, -0.18), tint(colour, -0.42)]),
    defineGradient('trim', [tint(accent, 0.18), tint(accent, -0.14)]),
    defineGradient('rubber', ['#4b525c', '#2b3037', '#1d2126']),
    defineGradient('steel', ['#f4f6f8', '#c3cad1', '#98a1aa', '#cfd5da']),
    defineGradient('bar', ['#98a1aa', '#f1f4f6', '#b4bcc4', '#87909a'], { isHorizontal: true }),
    defineGradient('wood', ['#e0ab6c', '#c98b48', '#a96c30']),
    defineGradient('glass', ['#5d7186', '#28333f', '#161d25']),
  ].join(
    '',
  )}<radialGradient id="floor"><stop offset="0" stop-color="#1d2733" stop-opacity=".32"/><stop offset="1" stop-color="#1d2733" stop-opacity="0"/></radialGradient></defs>`
}
