import { type DrawingKind, drawings } from './drawings'
import { INK, type Ink, paints, tint } from './drawings/pen'
import type { CatalogueBrand } from './types'

const FONT = 'font-family="Poppins,\'Segoe UI\',Roboto,Arial,sans-serif"'

export const escapeXml = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

/** Rough width of a text, in font sizes; a little too much rather than too little. */
export function textWidth(text: string): number {
  let width = 0
  for (const letter of text)
    width += /[mwMW@%]/.test(letter) ? 0.95 : /[A-ZÀ-Ü0-9$&]/.test(letter) ? 0.72 : /[ijltfr.,:;!|' ]/.test(letter) ? 0.34 : 0.6
  return width
}

export interface TextStyle {
  colour?: string
  weight?: number
  anchor?: 'start' | 'middle' | 'end'
  /** Largest font size. */
  size: number
  /** The text becomes smaller rather than wider. */
  width: number
}

export function write(
  text: string,
  x: number,
  y: number,
  { colour = INK, weight = 700, anchor = 'start', size, width }: TextStyle,
): string {
  const fitted = Math.min(size, width / textWidth(text))
  return `<text x="${x}" y="${y}" ${FONT} font-size="${fitted.toFixed(1)}" font-weight="${weight}" fill="${colour}" text-anchor="${anchor}">${escapeXml(text)}</text>`
}

/** Dark or white, whichever reads better on the ground. */
export function readableOn(colour: string): string {
  const [red, green, blue] = [1, 3, 5].map(at => Number.parseInt(colour.slice(at, at + 2), 16)) as [number, number, number]
  return red * 0.299 + green * 0.587 + blue * 0.114 > 160 ? INK : '#ffffff'
}

export interface Look {
  brand: Pick<CatalogueBrand, 'name' | 'colour' | 'accent'>
  variant?: number
  measure?: string
  mirrored?: boolean
}

/** The drawing alone, on its 400 × 400 ground; needs the brand's `paints` in the same picture. */
export function draw(kind: DrawingKind, { brand, variant = 0, measure = '', mirrored = false }: Look): string {
  const print =
    (text: string) =>
    (x: number, y: number, width: number, height: number, colour = readableOn(brand.colour)) => {
      if (!text) return ''
      const size = Math.min(height, width / textWidth(text))
      const written = write(text, x, +(y + size * 0.36).toFixed(1), { size, width, colour, anchor: 'middle', weight: 800 })
      return mirrored ? `<g transform="translate(${2 * x} 0) scale(-1 1)">${written}</g>` : written
    }
  const ink: Ink = { variant, label: print(brand.name.toUpperCase()), measure: print(measure) }
  const drawing = drawings[kind](ink)
  return mirrored ? `<g transform="translate(400 0) scale(-1 1)">${drawing}</g>` : drawing
}

export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`

const at = (x: number, y: number, scale: number, content: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${content}</g>`

/** One of the three views of a product: the thing, its other side, the thing beside its package. */
export function productPicture(kind: DrawingKind, look: Look, view: number): string {
  const { brand } = look
  const ground = (colour: string) => `<rect width="400" height="400" fill="${colour}"/>`
  const defs = paints(brand.colour, brand.accent)
  if (view === 1) return svg(400, 400, defs + ground('#fff') + at(14, 14, 0.93, draw(kind, look)))
  if (view === 2) {
    const corner = `<path d="M400 232V400H150Z" fill="${tint(brand.colour, 0.86)}"/>`
    return svg(400, 400, defs + ground('#f6f8fa') + corner + at(32, 30, 0.84, draw(kind, { ...look, mirrored: true })))
  }
  const package_ =
    `<ellipse cx="206" cy="352" rx="180" ry="14" fill="url(#floor)"/>` +
    '<path d="M214 112L352 96V336L214 352Z" fill="#d2a574"/><path d="M62 100L214 112V352L62 332Z" fill="#e3bd8e"/><path d="M62 100L202 86L352 96L214 112Z" fill="#f0d3ad"/>' +
    `<path d="M62 142L214 156V204L62 190Z" fill="${brand.colour}"/><path d="M214 156L352 140V188L214 204Z" fill="${tint(brand.colour, -0.2)}"/>` +
    `<g transform="skewY(5.2)">${write(brand.name.toUpperCase(), 138, 169, { size: 30, width: 128, anchor: 'middle', colour: readableOn(brand.colour), weight: 800 })}</g>`
  return svg(400, 400, defs + ground('#fff') + package_ + at(150, 160, 0.56, draw(kind, look)))
}
