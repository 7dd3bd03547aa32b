import { type ComponentProps, type ReactNode, useEffect, useState } from 'react'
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
  return (
    <span className={`${styles.box} ${className}`} style={{ aspectRatio: ratio }}>
      {src ? (
        <Picture
          alt={alt}
          loading={isFirst ? 'eager' : 'lazy'}
          fetchPriority={isFirst ? 'high' : undefined}
          decoding="async"
          draggable={false}
          src={src}
          replacement={<NoPicture alt={alt} />}
        />
      ) : (
        <NoPicture alt={alt} />
      )}
    </span>
  )
}

const NoPicture = ({ alt }: { alt: string }) => (
  <svg viewBox="-16 -14 96 96" role="img" aria-label={alt || 'Sem foto'} fill="none" stroke="#757575" strokeWidth="2">
    <rect x="12" y="14" width="40" height="28" rx="4" />
    <circle cx="24" cy="24" r="3.5" />
    <path d="m14 40 12-10 8 6 7-7 10 9" strokeLinejoin="round" />
    <text x="32" y="56" fill="#757575" stroke="none" fontSize="8" textAnchor="middle">
      sem foto
    </text>
  </svg>
)

type PictureProps = Omit<ComponentProps<'img'>, 'onError'> & {
  src: string
  alt: string
  /** Shown instead of the picture if it can't be loaded. Without it, the browser shows the `alt` text. */
  replacement?: ReactNode
}

/** An `<img>` whose picture appears later if it couldn't be loaded at first, for example because the phone was offline. */
export function Picture({ src, alt, replacement, ...attributes }: PictureProps) {
  const [failure, setFailure] = useState<{ src: string; parent: Element }>()
  const [reloadCount, setReloadCount] = useState(0)
  const parent = failure?.src === src ? failure.parent : undefined // undefined unless this `src` has failed

  useEffect(() => {
    if (!parent) return
    return retryInBackground(src, parent, () => {
      setFailure(undefined)
      setReloadCount(count => count + 1)
    })
  }, [parent, src])

  if (parent && replacement) return replacement
  return (
    <img
      key={reloadCount} // a new element, because one that has failed doesn't load the same address again
      alt={alt}
      {...attributes}
      // must stand after `loading`: Safari starts to load as soon as `src` is set, and would ignore that the picture is lazy
      src={src}
      onError={({ currentTarget }) => setFailure({ src, parent: currentTarget.parentElement! })}
    />
  )
}

/** Milliseconds until a failed picture is loaded again. The wait doubles after each try, because the picture may be missing. */
const firstRetryDelay = 5000

/**
 * Loads a failed picture again and again, and at once when the phone is online again, but only while its `parent` is on the
 * screen. Calls `onLoad` when it has arrived. Returns a function that stops this.
 */
function retryInBackground(src: string, parent: Element, onLoad: () => void) {
  const picture = new Image()
  let delay = firstRetryDelay
  let timer: ReturnType<typeof setTimeout>
  // Wait until the customer can see the place: a long list may lack hundreds of pictures, and must not load all of them again.
  const observer = new IntersectionObserver(entries => {
    const isOnScreen = entries.at(-1)!.isIntersecting
    if (!isOnScreen) return
    observer.disconnect()
    picture.src = src
  })

  const loadWhenOnScreen = () => observer.observe(parent) // calls back at once if the parent is on the screen already
  function loadLater() {
    timer = setTimeout(loadWhenOnScreen, delay)
    delay *= 2
  }
  function loadNow() {
    clearTimeout(timer)
    delay = firstRetryDelay
    loadWhenOnScreen()
  }

  picture.onload = onLoad
  picture.onerror = loadLater
  loadLater()
  addEventListener('online', loadNow)
  return () => {
    picture.onload = null
    picture.onerror = null
    clearTimeout(timer)
    observer.disconnect()
    removeEventListener('online', loadNow)
  }
}
