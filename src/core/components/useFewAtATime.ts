import { useEffect, useState } from 'react'

/** Milliseconds between some cards and the next: taps are heard and pictures come. */
const pause = 50

/** The first few of a list at once and the rest bit by bit: all together would hold up a frame. */
export function useFewAtATime<T>(list: T[], few: number) {
  const [count, setCount] = useState(few)
  const isWhole = count >= list.length

  useEffect(() => {
    if (isWhole) return
    const timer = setTimeout(() => setCount(count + few), pause)
    return () => clearTimeout(timer)
  }, [count, isWhole, few])

  return isWhole ? list : list.slice(0, count)
}
