import { RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import styles from './PullToRefresh.module.css'

/** The longest pull, in pixels. A pull is half as long as the movement of the finger. */
const maxPull = 96
/** A shorter pull does not refresh the page. */
const minPull = 64

/** Refreshes a page when the customer pulls it down at its top. Put this between the page's top bar and its content. */
export function PullToRefresh({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const element = useRef<HTMLDivElement>(null)
  const [isBusy, setBusy] = useState(false)

  const refreshAfterPull = useEffectEvent((pull: number) => {
    if (pull < minPull || isBusy) return
    setBusy(true)
    void onRefresh().finally(() => setBusy(false))
  })

  useEffect(() => {
    const page = element.current!.closest<HTMLElement>('[data-page]')!
    const listeners = new AbortController()
    const addPageListener = <Name extends 'touchstart' | 'touchend' | 'touchcancel' | 'scroll'>(
      name: Name,
      listener: (event: HTMLElementEventMap[Name]) => void,
    ) => page.addEventListener(name, listener, { passive: true, signal: listeners.signal })
    let startTouch: Touch | undefined
    let pull = 0

    function setPull(distance: number) {
      pull = Math.min(distance, maxPull)
      element.current?.style.setProperty('--pulled', String(pull / maxPull))
    }

    addPageListener('touchstart', ({ touches }) => {
      const canPull = touches.length === 1 && page.scrollTop <= 0
      startTouch = canPull ? touches[0] : undefined
    })
    addPageListener('touchend', () => {
      refreshAfterPull(pull)
      setPull(0)
    })
    addPageListener('touchcancel', () => setPull(0))

    function handleTouchMove(event: TouchEvent) {
      const [touch] = event.touches
      if (!startTouch || !touch) return
      const distanceDown = touch.clientY - startTouch.clientY
      const isMostlyDown = distanceDown > Math.abs(touch.clientX - startTouch.clientX)
      // the first movement decides: if it goes sideways or upwards, the customer is scrolling a row or the page
      if (!pull && !isMostlyDown) {
        startTouch = undefined
        return
      }
      event.preventDefault()
      setPull(Math.max(distanceDown, 1) / 2)
    }

    // listens only while the page is at its top, because a listener that can prevent scrolling makes it slower
    function updateTouchMoveListener() {
      if (page.scrollTop <= 0) page.addEventListener('touchmove', handleTouchMove, { passive: false })
      else page.removeEventListener('touchmove', handleTouchMove)
    }
    updateTouchMoveListener()
    addPageListener('scroll', updateTouchMoveListener)

    return () => {
      listeners.abort()
      page.removeEventListener('touchmove', handleTouchMove)
    }
  }, [])

  return (
    <div
      ref={element}
      className={styles.place}
      data-is-busy={isBusy}
      role="status"
      aria-label={isBusy ? 'Atualizando' : undefined}
    >
      <span className={styles.wheel}>
        <RefreshCw size={22} aria-hidden />
      </span>
    </div>
  )
}
