import { useEffect, useRef, useState } from 'react'
import { ProductImage } from '#/core/components/ProductImage'
import { enableZoom } from './enableZoom'
import styles from './ZoomablePhoto.module.css'

/** A photo that two fingers or a double tap enlarge. While it is enlarged, one finger moves the photo instead of the gallery. */
export function ZoomablePhoto({ src }: { src: string }) {
  const frame = useRef<HTMLDivElement>(null)
  const [isZoomed, setZoomed] = useState(false)

  useEffect(() => enableZoom(frame.current!, setZoomed), [])

  return (
    <div ref={frame} className={styles.frame} data-zoomed={isZoomed}>
      <ProductImage src={src} alt="" className={styles.photo} />
    </div>
  )
}
