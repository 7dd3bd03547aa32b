import { type ComponentProps, createContext, useContext, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { ShowWhenNear, ShowWhenOffscreen } from '#/core/components/ShowWhenNear'

/**
 * `areDrawn` becomes true after the shelves of the home were drawn for the first time. A shelf that is added later is a late one.
 */
export const ShelvesContext = createContext({ areDrawn: false })

/** Draws a shelf once it is near the screen. A late shelf appears only while its place is out of sight, so that nothing moves. */
export function LazyShelf(props: ComponentProps<typeof ShowWhenNear>) {
  const { areDrawn } = useContext(ShelvesContext)
  const [isLate] = useState(() => areDrawn && !scope.productController.isLoading)
  const shelf = <ShowWhenNear {...props} />
  return isLate ? <ShowWhenOffscreen gap={24}>{shelf}</ShowWhenOffscreen> : shelf
}
