import { useEffect, useState } from 'react'

/** Milliseconds between two steps, in which the phone can react to taps and load pictures. */
const pause = 50

/** Returns the first `batchSize` items of a list, then adds the others step by step, because rendering all at once is slow. */
export function useItemsInBatches<T>(list: T[], batchSize: number) {
  const [count, setCount] = useState(batchSize)
  const isComplete = count >= list.length

  useEffect(() => {
    if (isComplete) return
    const timer = setTimeout(() => setCount(count + batchSize), pause)
    return () => clearTimeout(timer)
  }, [count, isComplete, batchSize])

  return isComplete ? list : list.slice(0, count)
}
