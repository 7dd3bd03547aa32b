import { type ComponentProps, createContext, useContext, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { ShowWhenNear, ShowWhenOffscreen } from '#/core/components/ShowWhenNear'

/** Tells each shelf whether the home's shelves have been drawn before. */
export const ShelvesContext = createContext({ areDrawn: false })

/**
 * A shelf of the home. It is an empty box until it comes near the screen, and draws its products then. A shelf that is added to a
 * home that has finished loading must not push down what the customer is looking at.
 */
export function LazyShelf(props: ComponentProps<typeof ShowWhenNear>) {
  const { areDrawn } = useContext(ShelvesContext)
  const [isLate] = useState(() => areDrawn && !scope.productController.isLoading)
  const shelf = <ShowWhenNear {...props} />
  if (!isLate) return shelf
  // even the empty box is added only while its place is out of sight
  return <ShowWhenOffscreen gap={24}>{shelf}</ShowWhenOffscreen>
}
