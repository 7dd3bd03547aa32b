import { type RefObject, useLayoutEffect } from 'react'
import { encode } from 'uqr'
import styles from './QrCode.module.css'

type Props = {
  content: string
  /** The drawing, for whoever wants to keep it as a picture. */
  drawing: RefObject<HTMLCanvasElement | null>
}

/** Dots of the picture for each square of the code: sharp when it is printed, too. */
const scale = 12

/** Black on white in every theme, with the white edge that readers need. */
export function QrCode({ content, drawing }: Props) {
  useLayoutEffect(() => {
    const { data, size } = encode(content, { ecc: 'M', border: 4 })
    const canvas = drawing.current!
    canvas.width = canvas.height = size * scale
    const pen = canvas.getContext('2d')!
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.fillStyle = '#000'
    for (const [y, row] of data.entries())
      for (const [x, isBlack] of row.entries()) if (isBlack) pen.fillRect(x * scale, y * scale, scale, scale)
  }, [content, drawing])
  return <canvas ref={drawing} className={styles.code} role="img" aria-label="QR Code para a retirada" />
}
