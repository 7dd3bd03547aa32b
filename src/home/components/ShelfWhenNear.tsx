import { type ComponentProps, createContext, useContext, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { ShowWhenNear, ShowWhenOffscreen } from '#/core/components/ShowWhenNear'

/** `areDrawn` is true once the home's shelves have been drawn: a shelf that is added after that comes late. */
export const ShelvesContext = createContext({ areDrawn: false })

/** Draws a shelf once it comes near the screen. A late one waits until its place is out of sight, so that nothing moves. */
export function ShelfWhenNear(props: ComponentProps<typeof ShowWhenNear>) {
  const { areDrawn } = useContext(ShelvesContext)
  const [isLate] = useState(() => areDrawn && !scope.productController.isLoading)
  const shelf = <ShowWhenNear {...props} />
  return isLate ? <ShowWhenOffscreen gap={24}>{shelf}</ShowWhenOffscreen> : shelf
}
