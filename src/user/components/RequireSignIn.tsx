import { Fragment, type ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import type { UserModel } from '#/core/models/UserModel'
import styles from './RequireSignIn.module.css'
import { UserNotLoggedIn } from './UserNotLoggedIn'

type Props = {
  /** The title of the top bar. Leave it out if the page or tab around this component has a bar. */
  title?: string
  /** Shown while the customer's record is loading. By default, placeholders for a few rows. */
  skeleton?: ReactNode
  /** True if `children` contain a top bar, so that this component adds none above them. */
  hasOwnBar?: boolean
  /** True if the content also needs the data that loads after the customer's record, such as addresses and cards. */
  needsRelatedData?: boolean
  children: (customer: UserModel) => ReactNode
} & Guest

type Guest =
  /** What a guest must sign in to see, such as "seus pedidos". The invitation says "Para visualizar seus pedidos …". */
  | { subject: string }
  /** Replaces the usual invitation to sign in. */
  | { guest: ReactNode }

/** Shows guests an invitation to sign in, in place of the content. */
export function RequireSignIn(props: Props) {
  const { title, skeleton = <RowsSkeleton />, hasOwnBar = false, needsRelatedData = false, children } = props
  const userController = useUser()
  const { user, isLoading, failure } = userController
  const isBarInContent = user && hasOwnBar

  function renderContent() {
    const isReady = user && (user.isWhole || !needsRelatedData)
    // the key creates the content again for another customer, who mustn't see what was loaded for this one
    if (isReady) return <Fragment key={user.idClient}>{children(user)}</Fragment>
    if (user || isLoading) return <main aria-busy>{skeleton}</main>
    if (failure) {
      return (
        <main className={styles.middle}>
          <WithoutNetwork
            message={failure.reason === 'offline' ? undefined : 'Não foi possível carregar a sua conta'}
            onRetry={() => userController.restoreSignIn()}
          />
        </main>
      )
    }
    return 'guest' in props ? props.guest : <UserNotLoggedIn subject={props.subject} />
  }

  return (
    <>
      {title && !isBarInContent && <TopBar title={title} />}
      {renderContent()}
    </>
  )
}

const RowsSkeleton = () => (
  <div className={styles.rows}>
    {[1, 2, 3, 4].map(row => (
      <Skeleton key={row} height={88} radius="var(--radius)" />
    ))}
  </div>
)
