/*
 * Fills the height of the screen with one `Skeleton` box.
 */
import { Skeleton } from './Skeleton'

export function SkeletonCategories() {
  return <Skeleton height="100dvh" />
}
