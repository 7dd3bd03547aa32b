import { type DrawingKind, drawings } from './drawings'
import { definePaints, INK, type Ink, place, tint } from './drawings/pen'
import { getTextWidth, write } from './letters'
import type { CatalogueBrand } from './types'

/** Returns a dark colour or white, whichever is easier to read on this background. */
export function getTextColour(background: string): string {
  const getPart = (position: number) => Number.parseInt(background.slice(position, position + 2), 16)
  const brightness = getPart(1) * 0.299 + getPart(3) * 0.587 + getPart(5) * 0.114
  return brightness > 160 ? INK : '#ffffff'
}

/** What a picture of a product depends on, besides the kind of product. */
export interface Look {
  brand: Pick<CatalogueBrand, 'name' | 'colour' | 'accent'>
  variant?: number
  measure?: string
  mirrored?: boolean
}

/** Draws a product in an area of 400 × 400. The picture that contains it must also contain `definePaints` for the brand. */
export function drawArticle(kind: DrawingKind, { brand, variant = 0, measure = '', mirrored = false }: Look): string {
  const ink: Ink = {
    variant,
    write(text, x, y, width, height, colour = getTextColour(brand.colour)) {
      if (!text) return ''
      const size = Math.min(height, width / getTextWidth(text))
      const writing = write(text, x, +(y + size * 0.36).toFixed(1), { size, width, colour, anchor: 'middle' })
      // in a mirrored drawing, texts are mirrored twice to stay readable
      return mirrored ? `<g transform="translate(${2 * x} 0) scale(-1 1)">${writing}</g>` : writing
    },
    label: (...area) => ink.write(brand.name.toUpperCase(), ...area),
    measure: (...area) => ink.write(measure, ...area),
  }
  const drawing = drawings[kind](ink)
  return mirrored ? `<g transform="translate(400 0) scale(-1 1)">${drawing}</g>` : drawing
}

export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`

/** Draws view 1, 2 or 3 of a product: the product, the same from the other side, or beside its package. */
export function drawProductPicture(kind: DrawingKind, look: Look, view: number): string {
  const { brand } = look
  const ground = (colour: string) => `<rect width="400" height="400" fill="${colour}"/>`
  const defs = definePaints(brand.colour, brand.accent)
  if (view === 1) return svg(400, 400, defs + ground('#fff') + place(14, 14, 0.93, drawArticle(kind, look)))
  if (view === 2) {
    const corner = `<path d="M400 232V400H150Z" fill="${tint(brand.colour, 0.86)}"/>`
    return svg(400, 400, defs + ground('#f6f8fa') + corner + place(32, 30, 0.84, drawArticle(kind, { ...look, mirrored: true })))
  }
  return svg(400, 400, defs + ground('#fff') + drawBox(brand) + place(150, 160, 0.56, drawArticle(kind, look)))
}

/** Draws a cardboard box with the name of the brand. */
const drawBox = (brand: Look['brand']) =>
  `<ellipse cx="206" cy="352" rx="180" ry="14" fill="url(#floor)"/>` +
  '<path d="M214 112L352 96V336L214 352Z" fill="#d2a574"/><path d="M62 100L214 112V352L62 332Z" fill="#e3bd8e"/><path d="M62 100L202 86L352 96L214 112Z" fill="#f0d3ad"/>' +
  `<path d="M62 142L214 156V204L62 190Z" fill="${brand.colour}"/><path d="M214 156L352 140V188L214 204Z" fill="${tint(brand.colour, -0.2)}"/>` +
  `<g transform="skewY(5.2)">${write(brand.name.toUpperCase(), 138, 169, { size: 30, width: 128, anchor: 'middle', colour: getTextColour(brand.colour) })}</g>`

/** Draws a product on white, for the cards of categories and segments. */
export const drawCategoryPicture = (kind: DrawingKind, brand: CatalogueBrand) =>
  svg(
    400,
    400,
    `${definePaints(brand.colour, brand.accent)}<rect width="400" height="400" fill="#fff"/>${place(20, 20, 0.9, drawArticle(kind, { brand }))}`,
  )

/** Draws the preview picture of a customer's video: the product on a workbench. */
export function drawVideoPicture(kind: DrawingKind, look: Look): string {
  return svg(
    560,
    320,
    `${definePaints(look.brand.colour, look.brand.accent)}<rect width="560" height="320" fill="#cfd8df"/><path d="M0 0H560V60H0Z" fill="#b7c3cc"/>` +
      '<path d="M40 84H180V92H40ZM380 84H520V92H380Z" fill="#8fa0ac"/><path d="M60 92V150M90 92V138M120 92V156M400 92V146M440 92V132M480 92V152" stroke="#8fa0ac" stroke-width="8" stroke-linecap="round"/>' +
      `<path d="M0 238H560V320H0Z" fill="#b98552"/><path d="M0 238H560V250H0Z" fill="#d3a26f"/>${place(150, 10, 0.66, drawArticle(kind, look))}`,
  )
}

export const drawMissingPicture = () =>
  svg(
    400,
    400,
    '<rect width="400" height="400" fill="#f3f5f7"/><g fill="none" stroke="#a9b3bd" stroke-width="10" stroke-linejoin="round"><path d="M110 142H156L174 116H226L244 142H290C300 142 306 148 306 158V260C306 270 300 276 290 276H110C100 276 94 270 94 260V158C94 148 100 142 110 142Z"/><circle cx="200" cy="206" r="40"/><path d="M84 292L316 100" stroke="#f3f5f7" stroke-width="26"/><path d="M84 292L316 100"/></g>' +
      write('Produto sem foto', 200, 336, { size: 24, width: 300, anchor: 'middle', colour: '#6c7782' }),
  )

/** Draws the store's symbol: a hexagonal nut with a T inside. */
export const drawMark = (x: number, y: number, scale: number, nutColour: string, letterColour: string) =>
  place(
    x,
    y,
    scale,
    `<path d="M28 2H72L96 50L72 98H28L4 50Z" fill="${nutColour}"/><path d="M26 28H74V43H58.5V76H41.5V43H26Z" fill="${letterColour}"/>`,
  )

/** Draws the store's symbol and name, to stand on a light or a dark background. */
export function drawLogo(background: 'light' | 'dark'): string {
  const colour = background === 'light' ? '#1357a6' : '#ffffff'
  return svg(460, 100, drawMark(0, 0, 1, '#ffc400', '#12243a') + write('TORVALE', 116, 74, { size: 70, width: 336, colour }))
}

/** Draws the round seal "Mais vendido", which lies on the picture of a best-seller. */
export const drawBestSellerSeal = () =>
  svg(
    200,
    200,
    `<circle cx="100" cy="100" r="96" fill="#ffc400"/><circle cx="100" cy="100" r="84" fill="none" stroke="#12243a" stroke-width="4"/><path d="M100 30L107 46L124 48L111 59L115 76L100 67L85 76L89 59L76 48L93 46Z" fill="#12243a"/>${write('MAIS', 100, 116, { size: 36, width: 130, anchor: 'middle', colour: '#12243a' })}${write('VENDIDO', 100, 146, { size: 28, width: 136, anchor: 'middle', colour: '#12243a' })}`,
  )
