import { useEffect, useEffectEvent, useState } from 'react'

/**
 * Milliseconds left of a span that begins when the component appears, renewed each second. The end is told once,
 * and never for a span that was over from the start.
 */
export function useCountdown(span: number, onEnd?: () => void) {
  const [left, setLeft] = useState(span)
  const end = useEffectEvent(() => onEnd?.())

  useEffect(() => {
    setLeft(span)
    if (!(span > 0)) return
    // by the clock, not by ticks: a phone that slept has missed some
    const endTime = Date.now() + span
    let timer: ReturnType<typeof setTimeout>
    const wait = (left: number) => {
      timer = setTimeout(tick, left % 1000 || 1000)
    }
    function tick() {
      const left = endTime - Date.now()
      setLeft(left)
      if (left > 0) wait(left)
      else end()
    }
    wait(span)
    return () => clearTimeout(timer)
  }, [span])

  return left
}
