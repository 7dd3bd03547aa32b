import { type RefObject, useLayoutEffect } from 'react'
import { encode } from 'uqr'
import styles from './QrCode.module.css'

type Props = {
  content: string
  /** The page uses the canvas to save the QR code as an image. */
  canvasRef: RefObject<HTMLCanvasElement | null>
}

/** Pixels for each square of the code. This many keep it sharp when it is printed. */
const squareSize = 12

/** Shows a QR code. It is black on white in every theme and has a white border, because scanners need both. */
export function QrCode({ content, canvasRef }: Props) {
  useLayoutEffect(() => drawQrCode(canvasRef.current!, content), [content, canvasRef])
  return <canvas ref={canvasRef} className={styles.code} role="img" aria-label="QR Code para a retirada" />
}

function drawQrCode(canvas: HTMLCanvasElement, content: string) {
  // 'M' makes the code readable even if a part of it is dirty or reflects light. Scanners need a border of 4 squares.
  const { data: rows, size } = encode(content, { ecc: 'M', border: 4 })
  const width = size * squareSize
  canvas.width = width
  canvas.height = width
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, width)
  context.fillStyle = '#000'
  for (const [y, row] of rows.entries()) {
    for (const [x, isBlack] of row.entries()) {
      if (isBlack) context.fillRect(x * squareSize, y * squareSize, squareSize, squareSize)
    }
  }
}
