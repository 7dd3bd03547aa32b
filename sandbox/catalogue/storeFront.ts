/*
 * Draws the picture of a store as one SVG, put together from rectangles, paths, texts and product
 * drawings. The store's id selects the wall colour and the two products in the windows, so a store
 * looks the same each time. Later shapes cover earlier ones, so the order runs from the sky to the
 * door and street.
 */
import type { DrawingKind } from './drawings'
import { box, definePaints, GLASS, groundShadow, path, place, repeat, tint } from './drawings/pen'
import { write } from './letters'
import { drawArticle, drawMark, svg } from './scene'
import { getBrand } from './vendors'

const wallColours = ['#c9b8a3', '#b7c3cc', '#cfa58a', '#d6d0c4', '#aebfb2']
/**
 * Needs as many pairs as there are wall colours, because one index serves both lists.
 */
const productsInWindows: [DrawingKind, DrawingKind][] = [
  ['toolCart', 'drill'],
  ['lawnMower', 'brushCutter'],
  ['compressor', 'grinder'],
  ['welder', 'toolbox'],
  ['wheelbarrow', 'circularSaw'],
]

/** Draws a store as seen from the street. Its name and door are in the middle, because lists crop the picture. */
export function drawStoreFront(id: number, name: string): string {
  // Id 7 gives 2: the third wall colour, with a compressor and a grinder. Ids five apart look
  // alike apart from the name.
  const look = id % wallColours.length
  const wallColour = wallColours[look]!
  const brand = getBrand('KVO')
  const [leftProduct, rightProduct] = productsInWindows[look]!
  // `x` is the left edge of the frame. The product shrinks from 400 to 134 units, which fits the
  // height of the pane and centres it at `x + 125`, above its shadow. The translucent stripe comes
  // last, to lie over the product like a reflection.
  const drawWindow = (x: number, kind: DrawingKind) =>
    box(x, 196, 250, 150, GLASS, 4) +
    box(x + 8, 204, 234, 134, '#fdf6e3') +
    groundShadow(x + 125, 330, 90) +
    place(x + 58, 200, 0.335, drawArticle(kind, { brand })) +
    path(`M${x + 150} 204H${x + 196}L${x + 120} 338H${x + 74}Z`, '#fff', 'opacity=".28"')
  // The width of 780 has its middle at 390, where the door stands, with each window 52 from its
  // side. The awning's 12 strips of 61 fill the wall's 732 exactly, so these numbers must change
  // together.
  return svg(
    780,
    440,
    definePaints(brand.colour, brand.accent) +
      box(0, 0, 780, 440, '#cfe4f3') +
      box(24, 52, 732, 320, wallColour) +
      box(24, 52, 732, 14, tint(wallColour, -0.25)) +
      box(24, 92, 732, 84, '#12243a') +
      drawMark(222, 97, 0.74, '#ffc400', '#12243a') +
      write('TORVALE', 312, 141, { size: 46, colour: '#fff' }) +
      write(name.toUpperCase(), 314, 165, { size: 18, width: 200, colour: '#ffc400' }) +
      repeat(12, i =>
        path(`M${24 + i * 61} 176H${85 + i * 61}V190Q${54.5 + i * 61} 204 ${24 + i * 61} 190Z`, i % 2 ? '#fff' : '#ff5000'),
      ) +
      drawWindow(52, leftProduct) +
      drawWindow(478, rightProduct) +
      box(326, 200, 128, 172, '#12243a', 4) +
      box(334, 208, 54, 164, GLASS) +
      box(392, 208, 54, 164, GLASS) +
      box(380, 282, 4, 34, '#fff', 2) +
      box(396, 282, 4, 34, '#fff', 2) +
      box(0, 372, 780, 20, '#b9bfc4') +
      box(0, 392, 780, 48, '#59616b') +
      repeat(6, i => box(30 + i * 130, 413, 70, 6, '#e8eaec')),
  )
}
