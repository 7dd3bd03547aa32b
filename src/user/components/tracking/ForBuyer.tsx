import type { ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { TopBar } from '#/core/components/TopBar'
import { ForCustomer } from '#/user/components/ForCustomer'

type Props = {
  /** Who has opened the page. */
  customer: number
  title?: string
  /** The page asks no service for anything: it also opens where the phone has no network. */
  isComplete?: boolean
  children: ReactNode
}

/** A page about one order, for its customer only. */
export function ForBuyer({ customer, title, isComplete = false, children }: Props) {
  const { user, code, isOutOfReach } = useUser()
  if (isComplete && !user && isOutOfReach && code === customer) {
    return (
      <>
        <TopBar title={title} />
        {children}
      </>
    )
  }
  return (
    <ForCustomer title={title} subject="seus pedidos">
      {user => user.idClient === customer && children}
    </ForCustomer>
  )
}
