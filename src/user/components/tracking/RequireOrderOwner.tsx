import type { ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { TopBar } from '#/core/components/TopBar'
import { RequireSignIn } from '#/user/components/RequireSignIn'

type Props = {
  /** The code of the customer who opened the page. */
  customer: number
  title?: string
  /** True if the page sends no requests. It then opens even if the customer's record can't be loaded. */
  worksOffline?: boolean
  children: ReactNode
}

/** Shows a page about an order only while the customer who opened the page is signed in. Nobody else may see the order. */
export function RequireOrderOwner({ customer, title, worksOffline = false, children }: Props) {
  const { user, code, hasLoadFailed } = useUser()
  const isOwnerWithoutRecord = !user && hasLoadFailed && code === customer
  if (worksOffline && isOwnerWithoutRecord) {
    return (
      <>
        <TopBar title={title} />
        {children}
      </>
    )
  }
  return (
    <RequireSignIn title={title} subject="seus pedidos">
      {user => user.idClient === customer && children}
    </RequireSignIn>
  )
}
