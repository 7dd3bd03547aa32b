import { useState } from 'react'
import styles from './ProductImage.module.css'

type Props = {
  src?: string | null
  /** Empty where the product's name stands beside the picture. */
  alt: string
  /** Width by height; the width comes from the place it stands in. */
  ratio?: number
  /** For what stands on the first screen: asks at once in place of when it comes near. */
  isFirst?: boolean
  className?: string
}

/** A product's picture in a box that keeps its size, whether the picture comes or not. */
export function ProductImage({ src, alt, ratio = 1, isFirst = false, className = '' }: Props) {
  const [failed, setFailed] = useState<string>()
  const hasPicture = !!src && failed !== src
  return (
    <span className={`${styles.box} ${className}`} style={{ aspectRatio: ratio }}>
      {hasPicture ? (
        <img
          alt={alt}
          loading={isFirst ? 'eager' : 'lazy'}
          fetchPriority={isFirst ? 'high' : undefined}
          decoding="async"
          draggable={false}
          // last, as in every lazy picture: Safari fetches it before it has read what follows
          src={src}
          onError={() => setFailed(src)}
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
