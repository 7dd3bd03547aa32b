import { RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import styles from './PullToRefresh.module.css'

/** How far the wheel comes down, and how far it must to start a refresh. */
const maxDistance = 96
const threshold = 64

/** Stands between a page's bar and its content: a finger that pulls the page down at its top refreshes it. */
export function PullToRefresh({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const place = useRef<HTMLDivElement>(null)
  const [isBusy, setBusy] = useState(false)

  const release = useEffectEvent((pulled: number) => {
    if (pulled < threshold || isBusy) return
    setBusy(true)
    void onRefresh().finally(() => setBusy(false))
  })

  useEffect(() => {
    const page = place.current!.closest<HTMLElement>('[data-page]')!
    const life = new AbortController()
    const listen = <Name extends 'touchstart' | 'touchend' | 'touchcancel' | 'scroll'>(
      name: Name,
      listener: (event: HTMLElementEventMap[Name]) => void,
    ) => page.addEventListener(name, listener, { passive: true, signal: life.signal })
    let start: Touch | undefined
    let pulled = 0

    function pull(distance: number) {
      pulled = Math.min(distance, maxDistance)
      place.current?.style.setProperty('--pulled', String(pulled / maxDistance))
    }

    listen('touchstart', ({ touches }) => {
      start = touches.length === 1 && page.scrollTop <= 0 ? touches[0] : undefined
    })
    listen('touchend', () => {
      release(pulled)
      pull(0)
    })
    listen('touchcancel', () => pull(0))

    function follow(event: TouchEvent) {
      const [touch] = event.touches
      if (!start || !touch) return
      const down = touch.clientY - start.clientY
      // the first movement decides: sideways it belongs to a row, upwards to the page
      if (!pulled && down <= Math.abs(touch.clientX - start.clientX)) {
        start = undefined
        return
      }
      event.preventDefault()
      pull(Math.max(down, 1) / 2)
    }

    // whoever may hold back the scrolling slows it down: that is done at the top only
    function watch() {
      if (page.scrollTop <= 0) page.addEventListener('touchmove', follow, { passive: false })
      else page.removeEventListener('touchmove', follow)
    }
    watch()
    listen('scroll', watch)

    return () => {
      life.abort()
      page.removeEventListener('touchmove', follow)
    }
  }, [])

  return (
    <div ref={place} className={styles.place} data-is-busy={isBusy} role="status" aria-label={isBusy ? 'Atualizando' : undefined}>
      <span className={styles.wheel}>
        <RefreshCw size={22} aria-hidden />
      </span>
    </div>
  )
}
