import { Skeleton } from '#/core/components/Skeleton'

/** The placeholder for a heading and the options below it. */
export const AutoServiceSkeleton = ({ itemCount }: { itemCount: number }) => (
  <>
    <Skeleton height={23} width="50%" />
    <Skeleton height={60 * itemCount} />
  </>
)
