/** What a drawing may vary by: small variations, and the brand's name on the tool. */
export interface Ink {
  /** 0, 1 or 2: differs between products of one kind. */
  variant: number
  /** The brand's name, centred on (x, y) and made to fit into width × height. */
  label(x: number, y: number, width: number, height: number, colour?: string): string
  /** Any text in the same way, such as the figures on a display. */
  write(text: string, x: number, y: number, width: number, height: number, colour?: string): string
  /** The product's own measure ("18V", "10 t") in the same way; nothing where it has none. */
  measure(x: number, y: number, width: number, height: number, colour?: string): string
}

/** Draws one thing on a ground of 400 × 400. */
export type Drawing = (ink: Ink) => string

// Paints, defined once for each picture by `paints`.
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
/** A light edge that makes a surface look round. */
export const shine = (d: string, width = 5, opacity = 0.35) => stroke(d, '#fff', width, `opacity="${opacity}"`)
/** The soft shadow under something that stands. */
export const floor = (x: number, y: number, rx: number) => oval(x, y, rx, Math.max(7, rx / 11), 'url(#floor)')

/** A round blade with teeth. */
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

export function hexagon(x: number, y: number, radius: number): string {
  const corner = (i: number) =>
    `${(x + Math.cos((Math.PI * i) / 3) * radius).toFixed(1)} ${(y + Math.sin((Math.PI * i) / 3) * radius).toFixed(1)}`
  return `M${[0, 1, 2, 3, 4, 5].map(corner).join('L')}Z`
}

function gradient(id: string, stops: string[], across = false): string {
  const end = across ? 'x2="1" y2="0"' : 'x2="0" y2="1"'
  const step = 100 / (stops.length - 1)
  return `<linearGradient id="${id}" ${end}>${stops.map((colour, i) => `<stop offset="${Math.round(i * step)}%" stop-color="${colour}"/>`).join('')}</linearGradient>`
}

/** `share` above 0 lightens towards white, below 0 darkens towards black. */
export function tint(colour: string, share: number): string {
  const goal = share > 0 ? 255 : 0
  const mix = (at: number) => {
    const part = Number.parseInt(colour.slice(at, at + 2), 16)
    return Math.round(part + (goal - part) * Math.abs(share))
      .toString(16)
      .padStart(2, '0')
  }
  return `#${mix(1)}${mix(3)}${mix(5)}`
}

export function paints(colour: string, accent: string): string {
  return `<defs>${[
    gradient('body', [tint(colour, 0.22), colour, tint(colour, -0.2)]),
    gradient('shade', [tint(colour, -0.18), tint(colour, -0.42)]),
    gradient('trim', [tint(accent, 0.18), tint(accent, -0.14)]),
    gradient('rubber', ['#4b525c', '#2b3037', '#1d2126']),
    gradient('steel', ['#f4f6f8', '#c3cad1', '#98a1aa', '#cfd5da']),
    gradient('bar', ['#98a1aa', '#f1f4f6', '#b4bcc4', '#87909a'], true),
    gradient('wood', ['#e0ab6c', '#c98b48', '#a96c30']),
    gradient('glass', ['#5d7186', '#28333f', '#161d25']),
  ].join(
    '',
  )}<radialGradient id="floor"><stop offset="0" stop-color="#1d2733" stop-opacity=".32"/><stop offset="1" stop-color="#1d2733" stop-opacity="0"/></radialGradient></defs>`
}
