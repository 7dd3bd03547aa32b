import { createContext, type ReactNode, useContext, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import styles from './SlideItem.module.css'

/** A side of the row: `start` is the left one, `end` the right one. */
type SlideEdge = 'start' | 'end'

export interface SlideControls {
  /** Shows the actions at the right, and moves the focus to the first one. */
  open: () => void
  close: () => void
}

type SlideGroup = { openRow?: SlideControls }

const SlideContext = createContext<SlideControls | null>(null)
const GroupContext = createContext<SlideGroup | null>(null)

/** Returns functions that open and close the `SlideItem` around the component. */
export const useSlideControls = () => useContext(SlideContext)!

/** Lets only one of the `SlideItem`s inside be open at a time. A tap on any of them closes the open one. */
export function SlideConfiguration({ children }: { children: ReactNode }) {
  const [group] = useState({})
  return <GroupContext value={group}>{children}</GroupContext>
}

type Props = {
  /** `SlideAction`s at the left. A swipe to the right shows them. */
  startActions?: ReactNode
  /** `SlideAction`s at the right. A swipe to the left shows them. */
  endActions?: ReactNode
  /** Set this to show the actions of one side without a swipe. They stay visible until `openEdge` becomes undefined. */
  openEdge?: SlideEdge
  children: ReactNode
}

const scrollRow = (row: HTMLElement | null, left: number) => row?.scrollTo({ left, behavior: 'smooth' })
const scrollToEnd = (row: HTMLElement | null) => scrollRow(row, row?.scrollWidth ?? 0)

/**
 * A row that shows actions at its sides when the customer swipes it. It also opens when the Tab key moves the focus to one of the
 * actions.
 */
export function SlideItem({ startActions, endActions, openEdge: forcedEdge, children }: Props) {
  const row = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const sharedGroup = useContext(GroupContext)
  const [ownGroup] = useState<SlideGroup>({})
  const group = sharedGroup ?? ownGroup
  const [openEdge, setOpenEdge] = useState<SlideEdge>()

  const controls = useMemo<SlideControls>(
    () => ({
      open() {
        const actionsAtRight = content.current?.nextElementSibling
        scrollToEnd(row.current)
        actionsAtRight?.querySelector('button')?.focus({ preventScroll: true })
      },
      close() {
        // When a page is removed, the focus moves, so `closeOnFocusOutside` calls this function. By then, `content` is null.
        if (!content.current) return
        const positionWhenClosed = content.current.offsetLeft // just past the actions at the left
        scrollRow(row.current, positionWhenClosed)
      },
    }),
    [],
  )

  // The row begins with the actions at the left. Scroll past them, so that the row appears closed.
  const hasStartActions = useRef(!!startActions)
  useLayoutEffect(() => {
    if (hasStartActions.current) row.current!.scrollLeft = content.current!.offsetLeft
  }, [])

  useLayoutEffect(() => () => moveFocusToNeighbour(row.current), [])

  const isFirstRender = useRef(true)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the row moves only when `openEdge` changes
  useEffect(() => {
    if (forcedEdge === 'start') scrollRow(row.current, 0)
    else if (forcedEdge === 'end') scrollToEnd(row.current)
    else if (!isFirstRender.current) controls.close()
    isFirstRender.current = false
  }, [forcedEdge])

  useEffect(() => {
    if (!openEdge || forcedEdge) return
    if (group.openRow !== controls) group.openRow?.close()
    group.openRow = controls
    const element = row.current!
    const isActionFocusedByKey = () => {
      const focused = document.activeElement
      // the actions are the buttons beside the row's content
      const isAction = element.contains(focused) && !content.current?.contains(focused)
      const isFocusedByTap = focused?.hasAttribute('data-by-tap') // `focusRing.ts` sets it when a tap moves the focus
      return isAction && !isFocusedByTap
    }
    const closeOnPageScroll = ({ target }: Event) => {
      const isOwnScroll = target === element // the customer is swiping the row itself
      const isPageScroll = !isOwnScroll && (target as Node).contains(element)
      // the Tab key can also scroll the page: the browser then shows the focused action, so keep the row open
      if (isPageScroll && !isActionFocusedByKey()) controls.close()
    }
    const closeOnFocusOutside = ({ target }: FocusEvent) => {
      if (!element.contains(target as Node)) controls.close()
    }
    document.addEventListener('scroll', closeOnPageScroll, { capture: true, passive: true })
    document.addEventListener('focusin', closeOnFocusOutside)
    return () => {
      document.removeEventListener('scroll', closeOnPageScroll, { capture: true })
      document.removeEventListener('focusin', closeOnFocusOutside)
      if (group.openRow === controls) group.openRow = undefined
    }
  }, [openEdge, forcedEdge, group, controls])

  function updateOpenEdge() {
    // the last scroll event may arrive after the row has been removed
    if (!row.current) return
    const { scrollLeft, scrollWidth, clientWidth } = row.current
    // The row stops at one of three scroll positions: 0 shows the actions at the left, `positionWhenClosed` shows none, and
    // `greatestPosition` shows those at the right. The nearest position tells which side is open.
    const positionWhenClosed = content.current!.offsetLeft
    const greatestPosition = scrollWidth - clientWidth
    if (scrollLeft < positionWhenClosed / 2) setOpenEdge('start')
    else if (scrollLeft > (positionWhenClosed + greatestPosition) / 2) setOpenEdge('end')
    else setOpenEdge(undefined)
  }

  return (
    <SlideContext value={controls}>
      <div ref={row} className={styles.row} onScroll={updateOpenEdge}>
        {startActions && (
          // biome-ignore lint/a11y/noStaticElementInteractions: browsers scroll by themselves only to a focused action at the right
          <div className={styles.actions} onFocus={() => scrollRow(row.current, 0)}>
            {startActions}
          </div>
        )}
        <div
          ref={content}
          className={styles.content}
          onClickCapture={event => {
            if (!group.openRow) return
            group.openRow.close()
            // A tap only closes the open row. A click by keyboard or screen reader also presses the button that was clicked.
            const isTap = event.detail > 0 // `detail` is 0 for a click by keyboard or screen reader
            if (!isTap) return
            event.stopPropagation()
            event.preventDefault()
          }}
        >
          {children}
        </div>
        {endActions && <div className={styles.actions}>{endActions}</div>}
      </div>
    </SlideContext>
  )
}

/**
 * Moves the focus from a row that is about to be removed to the next row of the list. If there is none, moves it to the previous
 * row or, if no row is left, to the page. Without this, customers who use a keyboard would have to start again at the top.
 */
function moveFocusToNeighbour(rowToRemove: HTMLElement | null) {
  if (!rowToRemove?.contains(document.activeElement)) return // the focus is elsewhere and stays there
  const item = rowToRemove.closest('li')
  const neighbour = item?.nextElementSibling ?? item?.previousElementSibling
  // if one of the neighbour's actions got the focus, that row would slide open and show them, so focus a button in its content
  const buttonInContent = neighbour?.querySelector<HTMLElement>(`.${styles.content} button`)
  const page = rowToRemove.closest<HTMLElement>('[data-page]')
  const target = buttonInContent ?? page
  target?.focus({ preventScroll: true })
}
