import { Fragment, type ReactNode } from 'react'
import { useUser } from '#/appConfig/useScope'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import type { UserModel } from '#/core/models/UserModel'
import styles from './RequireSignIn.module.css'
import { UserNotLoggedIn } from './UserNotLoggedIn'

type Props = {
  /** Of the bar above every view. Leave it out where a page or a tab around this has a bar already. */
  title?: string
  /** While the customer is on the way; the places of a few rows by default. */
  skeleton?: ReactNode
  /** True where the content draws the bar itself, because it has buttons of its own there. */
  hasOwnBar?: boolean
  /** Waits for all that the services keep of the customer, not only for their record. */
  needsRelatedData?: boolean
  children: (customer: UserModel) => ReactNode
} & Guest

type Guest =
  /** What a guest would see here: "seus pedidos". */
  | { subject: string }
  /** In place of the usual invitation to sign in. */
  | { guest: ReactNode }

/**
 * What only a signed-in customer may see. All of it is made anew for each customer: nobody may read what was loaded for
 * someone else.
 */
export function RequireSignIn({
  title,
  skeleton = <RowsSkeleton />,
  hasOwnBar = false,
  needsRelatedData = false,
  children,
  ...rest
}: Props) {
  const userController = useUser()
  const { user, isLoading, failure } = userController
  return (
    <>
      {title && !(user && hasOwnBar) && <TopBar title={title} />}
      {user && (user.isWhole || !needsRelatedData) ? (
        <Fragment key={user.idClient}>{children(user)}</Fragment>
      ) : user || isLoading ? (
        <main aria-busy>{skeleton}</main>
      ) : failure ? (
        <main className={styles.middle}>
          <WithoutNetwork
            message={failure.reason === 'offline' ? undefined : 'Não foi possível carregar a sua conta'}
            onRetry={() => userController.restore()}
          />
        </main>
      ) : 'guest' in rest ? (
        rest.guest
      ) : (
        <UserNotLoggedIn subject={rest.subject} />
      )}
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
