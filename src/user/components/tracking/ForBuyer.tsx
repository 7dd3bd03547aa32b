import { SearchX } from 'lucide-react'
import type { ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { TopBar } from '#/core/components/TopBar'
import { replace } from '#/routes/stack'
import { ForCustomer } from '#/user/components/ForCustomer'

type Props = {
  /** Who has opened the page. */
  customer: number
  title?: string
  /** The page asks no service for anything: it also opens where the phone has no network. */
  isComplete?: boolean
  children: ReactNode
}

/** A page about one order: whoever signs in after its customer is led to their own. */
export function ForBuyer({ customer, title, isComplete = false, children }: Props) {
  const { user, isOutOfReach } = useUser()
  if (isComplete && !user && isOutOfReach) {
    return (
      <>
        <TopBar title={title} />
        {children}
      </>
    )
  }
  return (
    <ForCustomer title={title} subject="seus pedidos">
      {user => (user.idClient === customer ? children : <NotYours />)}
    </ForCustomer>
  )
}

const NotYours = () => (
  <main>
    <EmptyPage icon={<SearchX size={64} />} title="Este pedido é de outra conta.">
      <ButtonBackgroundColorWidget width={240} onClick={() => void replace('OrdersPage')}>
        Ver meus pedidos
      </ButtonBackgroundColorWidget>
    </EmptyPage>
  </main>
)
