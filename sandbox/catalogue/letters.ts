import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import opentype from 'opentype.js'
import { INK } from './drawings/pen'

const file = '../../node_modules/@fontsource/poppins/files/poppins-latin-700-normal.woff'
const font = opentype.parse(new Uint8Array(readFileSync(join(dirname(fileURLToPath(import.meta.url)), file))).buffer)

/** Width of a text, in font sizes. */
export const textWidth = (text: string) => font.getAdvanceWidth(text, 1)

interface TextStyle {
  colour?: string
  anchor?: 'start' | 'middle'
  /** Largest font size. */
  size: number
  /** The text becomes smaller rather than wider. */
  width?: number
}

/** The shop's letters as outlines: a picture has no web fonts. */
export function write(text: string, x: number, y: number, { colour = INK, anchor = 'start', size, width = Infinity }: TextStyle) {
  const long = textWidth(text)
  const fitted = Math.min(size, width / long)
  const left = anchor === 'middle' ? x - (long * fitted) / 2 : x
  return `<path d="${font.getPath(text, left, y, fitted).toPathData(1)}" fill="${colour}"/>`
}
