import { type DrawingKind, drawings } from './drawings'
import { INK, type Ink, paints, tint } from './drawings/pen'
import { textWidth, write } from './letters'
import type { CatalogueBrand } from './types'

/** Dark or white, whichever reads better on the ground. */
export function getTextColour(colour: string): string {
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
  const ink: Ink = {
    variant,
    write(text, x, y, width, height, colour = getTextColour(brand.colour)) {
      if (!text) return ''
      const size = Math.min(height, width / textWidth(text))
      const written = write(text, x, +(y + size * 0.36).toFixed(1), { size, width, colour, anchor: 'middle' })
      return mirrored ? `<g transform="translate(${2 * x} 0) scale(-1 1)">${written}</g>` : written
    },
    label: (...where) => ink.write(brand.name.toUpperCase(), ...where),
    measure: (...where) => ink.write(measure, ...where),
  }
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
    `<g transform="skewY(5.2)">${write(brand.name.toUpperCase(), 138, 169, { size: 30, width: 128, anchor: 'middle', colour: getTextColour(brand.colour) })}</g>`
  return svg(400, 400, defs + ground('#fff') + package_ + at(150, 160, 0.56, draw(kind, look)))
}

/** A product on a plain ground, for category and segment cards. */
export const categoryPicture = (kind: DrawingKind, brand: CatalogueBrand) =>
  svg(
    400,
    400,
    `${paints(brand.colour, brand.accent)}<rect width="400" height="400" fill="#fff"/>${at(20, 20, 0.9, draw(kind, { brand }))}`,
  )

/** The still of a customer's video: the product on a workbench. */
export function videoPicture(kind: DrawingKind, look: Look): string {
  return svg(
    560,
    320,
    `${paints(look.brand.colour, look.brand.accent)}<rect width="560" height="320" fill="#cfd8df"/><path d="M0 0H560V60H0Z" fill="#b7c3cc"/>` +
      '<path d="M40 84H180V92H40ZM380 84H520V92H380Z" fill="#8fa0ac"/><path d="M60 92V150M90 92V138M120 92V156M400 92V146M440 92V132M480 92V152" stroke="#8fa0ac" stroke-width="8" stroke-linecap="round"/>' +
      `<path d="M0 238H560V320H0Z" fill="#b98552"/><path d="M0 238H560V250H0Z" fill="#d3a26f"/>${at(150, 10, 0.66, draw(kind, look))}`,
  )
}

export const noPicture = () =>
  svg(
    400,
    400,
    '<rect width="400" height="400" fill="#f3f5f7"/><g fill="none" stroke="#a9b3bd" stroke-width="10" stroke-linejoin="round"><path d="M110 142H156L174 116H226L244 142H290C300 142 306 148 306 158V260C306 270 300 276 290 276H110C100 276 94 270 94 260V158C94 148 100 142 110 142Z"/><circle cx="200" cy="206" r="40"/><path d="M84 292L316 100" stroke="#f3f5f7" stroke-width="26"/><path d="M84 292L316 100"/></g>' +
      write('Produto sem foto', 200, 336, { size: 24, width: 300, anchor: 'middle', colour: '#6c7782' }),
  )

/** The mark: a hexagon nut whose hole is a T. */
export const mark = (x: number, y: number, scale: number, ground: string, sign: string) =>
  at(
    x,
    y,
    scale,
    `<path d="M28 2H72L96 50L72 98H28L4 50Z" fill="${ground}"/><path d="M26 28H74V43H58.5V76H41.5V43H26Z" fill="${sign}"/>`,
  )

/** Word and mark, for a light or a dark ground. */
export function logo(ground: 'light' | 'dark'): string {
  const colour = ground === 'light' ? '#1357a6' : '#ffffff'
  return svg(460, 100, mark(0, 0, 1, '#ffc400', '#12243a') + write('TORVALE', 116, 74, { size: 70, width: 336, colour }))
}

/** A round seal to lay over a product's picture. */
export const bestSellerSeal = () =>
  svg(
    200,
    200,
    `<circle cx="100" cy="100" r="96" fill="#ffc400"/><circle cx="100" cy="100" r="84" fill="none" stroke="#12243a" stroke-width="4"/><path d="M100 30L107 46L124 48L111 59L115 76L100 67L85 76L89 59L76 48L93 46Z" fill="#12243a"/>${write('MAIS', 100, 116, { size: 36, width: 130, anchor: 'middle', colour: '#12243a' })}${write('VENDIDO', 100, 146, { size: 28, width: 136, anchor: 'middle', colour: '#12243a' })}`,
  )
