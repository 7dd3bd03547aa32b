import { Children, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import styles from './Carousel.module.css'

type Props = {
  /** Tells screen readers what the slides show, for example "Ofertas". */
  label: string
  children: ReactNode
  /** By default, a slide fills the whole width, and dots show which slide is visible. With another width, there are no dots. */
  slideWidth?: number | string
  gap?: number
  /** Space before the first and after the last slide. While the row scrolls, slides reach the edges of the screen. */
  inset?: number
  startIndex?: number
  onShow?: (index: number) => void
  /** Shows the first slide again after the last one. Only for slides that are as wide as the row. */
  isEndless?: boolean
}

/** A row of slides that the customer swipes sideways. It always stops at the edge of a slide. */
export function Carousel(props: Props) {
  const { label, children, slideWidth = '100%', gap = 0, inset = 0, startIndex = 0, onShow, isEndless = false } = props
  const slides = Children.toArray(children)
  const hasDots = slideWidth === '100%' && slides.length > 1
  const isRepeating = isEndless && slides.length > 1
  /** An endless row shows the slides A, B and C as C' A B C A'. C' and A' are copies, so one copy stands at the start. */
  const copiesAtStart = isRepeating ? 1 : 0
  const row = useRef<HTMLUListElement>(null)
  const [visibleIndex, setVisibleIndex] = useState(startIndex)

  function scrollToSlide(index: number, { isInstant = prefersReducedMotion() } = {}) {
    const childIndex = index + copiesAtStart // in an endless row, a copy stands before the first slide
    const slide = row.current?.children[childIndex] as HTMLElement | undefined
    // the slide stops at the row's `inset`, the empty space before the first slide
    if (slide) row.current?.scrollTo({ left: slide.offsetLeft - inset, behavior: isInstant ? 'instant' : 'smooth' })
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only at the start and when copies are added or removed
  useLayoutEffect(() => {
    if (startIndex || copiesAtStart) scrollToSlide(startIndex, { isInstant: true })
  }, [copiesAtStart])

  function getVisibleSlideIndex(row: HTMLElement, childIndex: number) {
    // The slide at the left edge is the visible one. At the row's end it is the last slide, which may never reach that edge.
    const isAtEnd = !isRepeating && isScrolledToEnd(row)
    if (isAtEnd) return slides.length - 1
    const index = childIndex - copiesAtStart
    if (index < 0) return slides.length - 1 // the copy of the last slide, at the start of an endless row
    if (index >= slides.length) return 0 // the copy of the first slide, at the end of an endless row
    return index
  }

  function updateVisibleSlide() {
    // the last scroll event may arrive after the row has been removed
    if (!row.current) return
    const slideStep = getSlideStep(row.current)
    // also counts the copies of an endless row; `Math.max`, because pulling the row beyond its start would give -1
    const childIndex = Math.max(Math.round(row.current.scrollLeft / slideStep), 0)
    const newIndex = getVisibleSlideIndex(row.current, childIndex)
    if (newIndex !== visibleIndex) {
      setVisibleIndex(newIndex)
      onShow?.(newIndex)
    }
    // the copies are the two ends of an endless row: jump from a copy to its original, so that the customer can swipe on
    const isAtCopy = isRepeating && (childIndex === 0 || childIndex > slides.length)
    const hasStopped = Math.abs(row.current.scrollLeft - childIndex * slideStep) < 1
    if (isAtCopy && hasStopped) scrollToSlide(newIndex, { isInstant: true })
  }

  return (
    <section aria-label={label} aria-roledescription="carrossel" className={styles.carousel}>
      <ul
        ref={row}
        className={styles.row}
        style={{ gap, paddingInline: inset, scrollPaddingInline: inset }}
        onScroll={updateVisibleSlide}
      >
        {isRepeating && <Copy width={slideWidth}>{slides.at(-1)}</Copy>}
        {slides.map((slide, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the slide inside has its own key
          <li key={index} style={{ width: slideWidth }}>
            {slide}
          </li>
        ))}
        {isRepeating && <Copy width={slideWidth}>{slides[0]}</Copy>}
      </ul>
      {hasDots && (
        <div className={styles.dots}>
          {slides.map((_, index) => (
            <button
              // biome-ignore lint/suspicious/noArrayIndexKey: dots have no other key
              key={index}
              type="button"
              aria-label={`${index + 1} de ${slides.length}`}
              aria-current={index === visibleIndex}
              onClick={() => scrollToSlide(index)}
            />
          ))}
        </div>
      )}
    </section>
  )
}

/** Allows a difference of 2 px, because browsers round these sizes. */
const isScrolledToEnd = ({ scrollLeft, clientWidth, scrollWidth }: HTMLElement) => scrollLeft + clientWidth >= scrollWidth - 2

/** Returns the pixels from the start of one slide to the start of the next. */
function getSlideStep({ children, clientWidth }: HTMLElement) {
  const [first, second] = children
  if (!first || !second) return clientWidth
  // not `offsetLeft`, which is rounded: many slides have a fractional width
  const step = second.getBoundingClientRect().left - first.getBoundingClientRect().left
  return step || clientWidth // `step` is 0 while the slides have no width, but the caller divides by the result
}

/** A copy of the first or last slide. It is visible only while an endless row starts again, and can't be tapped or read out. */
const Copy = ({ width, children }: { width: number | string; children: ReactNode }) => (
  <li style={{ width }} inert aria-hidden>
    {children}
  </li>
)

const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches
