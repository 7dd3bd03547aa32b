import { useEffect, useState } from 'react'

/** Milliseconds until more items of a list are rendered, so that the phone can react to taps and load pictures in between. */
const pause = 50

/** Returns the first `batchSize` items of a list, then more and more of them, because rendering a long list at once is slow. */
export function useItemsInBatches<T>(list: T[], batchSize: number) {
  const [visibleCount, setVisibleCount] = useState(batchSize)
  const isComplete = visibleCount >= list.length

  useEffect(() => {
    if (isComplete) return
    const timer = setTimeout(() => setVisibleCount(visibleCount + batchSize), pause)
    return () => clearTimeout(timer)
  }, [visibleCount, isComplete, batchSize])

  return isComplete ? list : list.slice(0, visibleCount)
}
