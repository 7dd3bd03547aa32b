import type { ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { TopBar } from '#/core/components/TopBar'
import { RequireSignIn } from '#/user/components/RequireSignIn'

type Props = {
  /** Who has opened the page. */
  customer: number
  title?: string
  /** The page asks no service for anything: it also opens where the phone has no network. */
  worksOffline?: boolean
  children: ReactNode
}

/** A page about one order, for its customer only. */
export function RequireOrderOwner({ customer, title, worksOffline = false, children }: Props) {
  const { user, code, hasLoadFailed } = useUser()
  if (worksOffline && !user && hasLoadFailed && code === customer) {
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
