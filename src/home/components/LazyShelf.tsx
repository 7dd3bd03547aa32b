import { type ComponentProps, createContext, useContext, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { ShowWhenNear, ShowWithoutLayoutShift } from '#/core/components/ShowWhenNear'

/** `areDrawn` is true after the first render of the home's shelves. A shelf that is added later must not push them down. */
export const ShelvesContext = createContext({ areDrawn: false })

export function LazyShelf(props: ComponentProps<typeof ShowWhenNear>) {
  const { areDrawn } = useContext(ShelvesContext)
  const [isLate] = useState(() => areDrawn && !scope.productController.isLoading)
  const shelf = <ShowWhenNear {...props} />
  if (!isLate) return shelf
  // this shelf comes late: it must not push down what the customer sees, so it waits until its place is out of sight
  return <ShowWithoutLayoutShift gap={24}>{shelf}</ShowWithoutLayoutShift>
}
