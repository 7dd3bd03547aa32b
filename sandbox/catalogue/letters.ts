import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import opentype from 'opentype.js'
import { INK } from './drawings/pen'

const fontFile = '../../node_modules/@fontsource/poppins/files/poppins-latin-700-normal.woff'
const font = opentype.parse(new Uint8Array(readFileSync(join(dirname(fileURLToPath(import.meta.url)), fontFile))).buffer)

/** Returns the width of a text for the font size 1. */
export const getTextWidth = (text: string) => font.getAdvanceWidth(text, 1)

interface TextStyle {
  colour?: string
  anchor?: 'start' | 'middle'
  /** The font size, unless the text is too long for `width`. */
  size: number
  /** A longer text gets a smaller font. */
  width?: number
}

/** Draws a text as outlines in the shop's font, because a picture can't load web fonts. */
export function write(text: string, x: number, y: number, { colour = INK, anchor = 'start', size, width = Infinity }: TextStyle) {
  const relativeWidth = getTextWidth(text)
  const fontSize = Math.min(size, width / relativeWidth)
  const left = anchor === 'middle' ? x - (relativeWidth * fontSize) / 2 : x
  return `<path d="${font.getPath(text, left, y, fontSize).toPathData(1)}" fill="${colour}"/>`
}
