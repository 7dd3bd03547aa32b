import { createContext, type ReactNode, useContext, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import styles from './SlideItem.module.css'

/** `end`: the actions at the right, shown by a drag to the left. */
type SlideEdge = 'start' | 'end'

export interface SlideState {
  /** Shows the actions at the right, and goes on to the first of them. */
  open: () => void
  close: () => void
}

const Slide = createContext<SlideState | null>(null)
const Group = createContext<{ opened?: SlideState } | null>(null)

/** The row around a component: its own buttons can open and close it. */
export const useSlide = () => useContext(Slide)!

/** Of the rows below it one is open at a time, and a tap on any of them closes it. */
export function SlideConfiguration({ children }: { children: ReactNode }) {
  const [group] = useState({})
  return <Group value={group}>{children}</Group>
}

type Props = {
  /** `SlideAction`s at the left, shown by a drag to the right. */
  startActions?: ReactNode
  /** `SlideAction`s at the right, shown by a drag to the left. */
  endActions?: ReactNode
  /** Keeps these actions open from outside; the row closes when it is given no longer. */
  openEdge?: SlideEdge
  children: ReactNode
}

const scrollRow = (row: HTMLElement | null, left: number) => row?.scrollTo({ left, behavior: 'smooth' })

/**
 * A row that slides open sideways. It is a native scroller with places to rest: a finger, a key that moves the focus
 * to an action, or code opens it.
 */
export function SlideItem({ startActions, endActions, openEdge: heldEdge, children }: Props) {
  const row = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const shared = useContext(Group)
  const [own] = useState<{ opened?: SlideState }>({})
  const group = shared ?? own
  const [openEdge, setOpenEdge] = useState<SlideEdge>()

  const state = useMemo<SlideState>(
    () => ({
      open() {
        scrollRow(row.current, row.current!.scrollWidth)
        content.current?.nextElementSibling?.querySelector('button')?.focus({ preventScroll: true })
      },
      // the focus may leave together with the whole page
      close: () => content.current && scrollRow(row.current, content.current.offsetLeft),
    }),
    [],
  )

  // the actions at the left lie before the content: a closed row starts behind them
  const hasStart = useRef(!!startActions)
  useLayoutEffect(() => {
    if (hasStart.current) row.current!.scrollLeft = content.current!.offsetLeft
  }, [])

  // whoever takes a row out of a list goes on at its neighbour, after the last one at the page
  useLayoutEffect(
    () => () => {
      const element = row.current
      if (!element?.contains(document.activeElement)) return
      const line = element.closest('li')
      const neighbour = line?.nextElementSibling ?? line?.previousElementSibling
      // the focus on an action would slide the neighbour open, under the finger
      const heir =
        neighbour?.querySelector<HTMLElement>(`.${styles.content} button`) ?? element.closest<HTMLElement>('[data-page]')
      heir?.focus({ preventScroll: true })
    },
    [],
  )

  const isFirst = useRef(true)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change from outside moves the row
  useEffect(() => {
    if (heldEdge) scrollRow(row.current, heldEdge === 'start' ? 0 : row.current!.scrollWidth)
    else if (!isFirst.current) state.close()
    isFirst.current = false
  }, [heldEdge])

  useEffect(() => {
    if (!openEdge || heldEdge) return
    if (group.opened !== state) group.opened?.close()
    group.opened = state
    const element = row.current!
    const hasFocusByKey = () => {
      const focused = document.activeElement
      const isAction = element.contains(focused) && !content.current?.contains(focused)
      return isAction && !focused!.hasAttribute('data-by-tap')
    }
    const onScroll = ({ target }: Event) => {
      // the page also scrolls to show an action that a key has reached
      if (target !== element && (target as Node).contains(element) && !hasFocusByKey()) state.close()
    }
    const onFocus = ({ target }: FocusEvent) => {
      if (!element.contains(target as Node)) state.close()
    }
    document.addEventListener('scroll', onScroll, { capture: true, passive: true })
    document.addEventListener('focusin', onFocus)
    return () => {
      document.removeEventListener('scroll', onScroll, { capture: true })
      document.removeEventListener('focusin', onFocus)
      if (group.opened === state) group.opened = undefined
    }
  }, [openEdge, heldEdge, group, state])

  function follow() {
    // the last scroll event may come when the row is gone
    if (!row.current) return
    const { scrollLeft, scrollWidth, clientWidth } = row.current
    const rest = content.current!.offsetLeft
    const end = scrollWidth - clientWidth
    setOpenEdge(scrollLeft < rest / 2 ? 'start' : scrollLeft > (rest + end) / 2 ? 'end' : undefined)
  }

  return (
    <Slide value={state}>
      <div ref={row} className={styles.row} onScroll={follow}>
        {startActions && (
          // biome-ignore lint/a11y/noStaticElementInteractions: browsers show a focused action by themselves only behind the right edge
          <div className={styles.actions} onFocus={() => scrollRow(row.current, 0)}>
            {startActions}
          </div>
        )}
        <div
          ref={content}
          className={styles.content}
          onClickCapture={event => {
            if (!group.opened) return
            group.opened.close()
            // by key or by ear nobody means the row: there the button does its work
            if (!event.detail) return
            event.stopPropagation()
            event.preventDefault()
          }}
        >
          {children}
        </div>
        {endActions && <div className={styles.actions}>{endActions}</div>}
      </div>
    </Slide>
  )
}
