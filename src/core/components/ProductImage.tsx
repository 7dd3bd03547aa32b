import { useState } from 'react'
import styles from './ProductImage.module.css'

type Props = {
  src?: string | null
  /** Empty if the product's name stands next to the picture. */
  alt: string
  /** Width divided by height. The picture is as wide as the element around it. */
  ratio?: number
  /** True if the picture is visible without scrolling. It then loads at once, not only when it comes near the screen. */
  isFirst?: boolean
  className?: string
}

/** A product's picture. Its box has the same size while the picture is loading, and if there is none. */
export function ProductImage({ src, alt, ratio = 1, isFirst = false, className = '' }: Props) {
  const [failedSrc, setFailedSrc] = useState<string>()
  const hasPicture = !!src && failedSrc !== src
  return (
    <span className={`${styles.box} ${className}`} style={{ aspectRatio: ratio }}>
      {hasPicture ? (
        <img
          alt={alt}
          loading={isFirst ? 'eager' : 'lazy'}
          fetchPriority={isFirst ? 'high' : undefined}
          decoding="async"
          draggable={false}
          // must stand after `loading`: Safari starts to load as soon as `src` is set, and would ignore that the picture is lazy
          src={src}
          onError={() => setFailedSrc(src)}
        />
      ) : (
        <svg viewBox="-16 -14 96 96" role="img" aria-label={alt || 'Sem foto'} fill="none" stroke="#757575" strokeWidth="2">
          <rect x="12" y="14" width="40" height="28" rx="4" />
          <circle cx="24" cy="24" r="3.5" />
          <path d="m14 40 12-10 8 6 7-7 10 9" strokeLinejoin="round" />
          <text x="32" y="56" fill="#757575" stroke="none" fontSize="8" textAnchor="middle">
            sem foto
          </text>
        </svg>
      )}
    </span>
  )
}
