/*
 * Holds the place of a heading and a list while they load; three items reserve a height of 180.
 */
import { Skeleton } from '#/core/components/Skeleton'

export const AutoServiceSkeleton = ({ itemCount }: { itemCount: number }) => (
  <>
    <Skeleton height={23} width="50%" />
    <Skeleton height={60 * itemCount} />
  </>
)
