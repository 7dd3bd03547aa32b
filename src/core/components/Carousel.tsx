import { Children, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import styles from './Carousel.module.css'

type Props = {
  /** Tells screen readers what the slides show, for example "Ofertas". */
  label: string
  children: ReactNode
  /** By default, a slide fills the whole width. Only then, dots below the slides show which one is visible. */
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
  /** An endless row has a copy of its last slide at the start, and a copy of its first slide at the end. */
  const copiesBefore = isRepeating ? 1 : 0
  const row = useRef<HTMLUListElement>(null)
  const [visibleIndex, setVisibleIndex] = useState(startIndex)

  function scrollToSlide(index: number, behavior: ScrollBehavior = prefersReducedMotion() ? 'instant' : 'smooth') {
    const slide = row.current?.children[index + copiesBefore] as HTMLElement | undefined
    if (slide) row.current?.scrollTo({ left: slide.offsetLeft - inset, behavior })
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only at the start and when copies are added or removed
  useLayoutEffect(() => {
    if (startIndex || copiesBefore) scrollToSlide(startIndex, 'instant')
  }, [copiesBefore])

  /** `childIndex` also counts the copy at the start of an endless row. */
  function findVisibleIndex(row: HTMLElement, childIndex: number) {
    // if several slides are visible at once, the last one counts when the row is scrolled to its end
    const isAtEnd = !isRepeating && isScrolledToEnd(row)
    if (isAtEnd) return slides.length - 1
    // -1 at the copy of the last slide, and `slides.length` at the copy of the first one
    const indexOrCopy = childIndex - copiesBefore
    // a copy counts as its original
    return (indexOrCopy + slides.length) % slides.length
  }

  function updateVisibleIndex() {
    // the last scroll event may arrive after the row has been removed
    if (!row.current) return
    const slideDistance = getSlideDistance(row.current)
    const childIndex = Math.round(row.current.scrollLeft / slideDistance)
    const index = findVisibleIndex(row.current, childIndex)

    // An endless row begins and ends with a copy. Jump from a copy to its original, because no slide follows the copy, and the
    // customer couldn't swipe further.
    const hasStopped = Math.abs(row.current.scrollLeft - childIndex * slideDistance) < 1
    const isAtCopy = childIndex !== index + copiesBefore
    if (hasStopped && isAtCopy) scrollToSlide(index, 'instant')

    if (index === visibleIndex) return
    setVisibleIndex(index)
    onShow?.(index)
  }

  return (
    <section aria-label={label} aria-roledescription="carrossel" className={styles.carousel}>
      <ul
        ref={row}
        className={styles.row}
        style={{ gap, paddingInline: inset, scrollPaddingInline: inset }}
        onScroll={updateVisibleIndex}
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
function getSlideDistance({ children, clientWidth }: HTMLElement) {
  const [first, second] = children
  if (!first || !second) return clientWidth
  // not `offsetLeft`, which is rounded: many slides have a fractional width
  const distance = second.getBoundingClientRect().left - first.getBoundingClientRect().left
  return distance || clientWidth
}

/** A copy of the first or last slide. It is visible only while an endless row starts again, and can't be tapped or read out. */
const Copy = ({ width, children }: { width: number | string; children: ReactNode }) => (
  <li style={{ width }} inert aria-hidden>
    {children}
  </li>
)

const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches
