import { Children, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import styles from './Carousel.module.css'

type Props = {
  /** What is shown, for those who can't see it: "Ofertas". */
  label: string
  children: ReactNode
  /** Of one slide: the whole width by default, then the row is a pager with dots. */
  slideWidth?: number | string
  gap?: number
  /** Room before the first and after the last slide; the row itself reaches the edges of the screen. */
  inset?: number
  /** The slide to start at. */
  start?: number
  onShow?: (position: number) => void
  /** After the last slide comes the first again. Only for slides as wide as the row. */
  isEndless?: boolean
}

/** A row that a finger moves sideways and that comes to rest at the edge of a slide. */
export function Carousel(props: Props) {
  const { label, children, slideWidth = '100%', gap = 0, inset = 0, start = 0, onShow, isEndless = false } = props
  const slides = Children.toArray(children)
  const hasDots = slideWidth === '100%' && slides.length > 1
  const isRound = isEndless && slides.length > 1
  /** Slides that stand before the first one: a copy of the last. */
  const before = isRound ? 1 : 0
  const row = useRef<HTMLUListElement>(null)
  const [shown, setShown] = useState(start)

  function show(position: number, behavior: ScrollBehavior = prefersReducedMotion() ? 'instant' : 'smooth') {
    const slide = row.current?.children[position + before] as HTMLElement | undefined
    if (slide) row.current?.scrollTo({ left: slide.offsetLeft - inset, behavior })
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: the start is looked at once, and anew when copies come or go
  useLayoutEffect(() => {
    if (start || before) show(start, 'instant')
  }, [before])

  function follow() {
    // the last scroll event may come when the row is gone
    if (!row.current) return
    const { scrollLeft, scrollWidth, clientWidth, children } = row.current
    const [first, second = first] = children
    // with its fraction: many phones are no whole number of pixels wide
    const step = second!.getBoundingClientRect().left - first!.getBoundingClientRect().left || clientWidth
    const isAtEnd = !isRound && scrollLeft + clientWidth >= scrollWidth - 2
    const place = Math.round(scrollLeft / step)
    const position = isAtEnd ? slides.length - 1 : (place - before + slides.length) % slides.length
    // a copy gives way to its slide once the row has come to rest
    if (place !== position + before && Math.abs(scrollLeft - place * step) < 1) show(position, 'instant')
    if (position === shown) return
    setShown(position)
    onShow?.(position)
  }

  return (
    <section aria-label={label} aria-roledescription="carrossel" className={styles.carousel}>
      <ul ref={row} className={styles.row} style={{ gap, paddingInline: inset, scrollPaddingInline: inset }} onScroll={follow}>
        {isRound && <Copy width={slideWidth}>{slides.at(-1)}</Copy>}
        {slides.map((slide, position) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the slide inside has the key of its own
          <li key={position} style={{ width: slideWidth }}>
            {slide}
          </li>
        ))}
        {isRound && <Copy width={slideWidth}>{slides[0]}</Copy>}
      </ul>
      {hasDots && (
        <div className={styles.dots}>
          {slides.map((_, position) => (
            <button
              // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its position
              key={position}
              type="button"
              aria-label={`${position + 1} de ${slides.length}`}
              aria-current={position === shown}
              onClick={() => show(position)}
            />
          ))}
        </div>
      )}
    </section>
  )
}

/** Seen on the way round, and nothing else. */
const Copy = ({ width, children }: { width: number | string; children: ReactNode }) => (
  <li style={{ width }} inert aria-hidden>
    {children}
  </li>
)

const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches
