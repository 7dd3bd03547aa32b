import { RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import styles from './PullToRefresh.module.css'

// The length of a pull is half the distance that the finger moves down, in pixels.

/** The pull at which the loading wheel stops moving down. */
const maxPull = 96
/** The shortest pull that refreshes the page. */
const minPull = 64

/** Refreshes a page when the customer pulls it down at its top. Put this between the page's top bar and its content. */
export function PullToRefresh({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const element = useRef<HTMLDivElement>(null)
  const [isBusy, setBusy] = useState(false)

  const refreshIfPulledFar = useEffectEvent((pull: number) => {
    if (pull < minPull || isBusy) return
    setBusy(true)
    void onRefresh().finally(() => setBusy(false))
  })

  useEffect(() => {
    const page = element.current!.closest<HTMLElement>('[data-page]')!
    const listeners = new AbortController()
    const options = { passive: true, signal: listeners.signal }
    /** The touch as it began. Undefined if it can't refresh the page, for example because the page isn't at its top. */
    let firstTouch: Touch | undefined
    let isPulling = false
    let pull = 0

    function setPull(distance: number) {
      pull = Math.min(distance, maxPull)
      // from 0 to 1: how far the stylesheet moves and turns the loading wheel
      element.current?.style.setProperty('--pulled', String(pull / maxPull))
    }

    function rememberTouchAtTop({ touches }: TouchEvent) {
      const canPull = touches.length === 1 && page.scrollTop <= 0
      firstTouch = canPull ? touches[0] : undefined
    }
    function resetPull() {
      isPulling = false
      setPull(0)
    }
    function handleTouchEnd() {
      refreshIfPulledFar(pull)
      resetPull()
    }
    page.addEventListener('touchstart', rememberTouchAtTop, options)
    page.addEventListener('touchend', handleTouchEnd, options)
    page.addEventListener('touchcancel', resetPull, options)

    function handleTouchMove(event: TouchEvent) {
      const [touch] = event.touches
      if (!firstTouch || !touch) return
      const distanceDown = touch.clientY - firstTouch.clientY
      const distanceSideways = Math.abs(touch.clientX - firstTouch.clientX)
      isPulling ||= distanceDown > distanceSideways // once a pull has begun, the finger may move in any direction
      if (!isPulling) {
        firstTouch = undefined // the customer is scrolling a row or the page, so the rest of this touch is ignored
        return
      }
      event.preventDefault() // keeps the browser from scrolling
      setPull(Math.max(distanceDown, 0) / 2) // the loading wheel moves half as far as the finger
    }

    function listenToTouchMoveAtTop() {
      // listens only while the page is at its top, because scrolling is slower while there is a listener that can prevent it
      const isAtTop = page.scrollTop <= 0
      if (isAtTop) page.addEventListener('touchmove', handleTouchMove, { passive: false })
      else page.removeEventListener('touchmove', handleTouchMove)
    }
    listenToTouchMoveAtTop()
    page.addEventListener('scroll', listenToTouchMoveAtTop, options)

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
