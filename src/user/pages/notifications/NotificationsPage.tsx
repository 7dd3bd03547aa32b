/*
 * Shows a signed-in customer their notifications and lets them remove the whole list after a
 * confirmation. The sign-in wrapper supplies the user, whose id goes into the controller. That
 * controller then feeds the delete button in the bar, the list and the veil shown during a
 * deletion.
 */
import { BellOff, Trash2 } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { IconButton } from '#/core/components/IconButton'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { SlideConfiguration } from '#/core/components/SlideItem'
import { TopBar } from '#/core/components/TopBar'
import { useItemsInBatches } from '#/core/components/useItemsInBatches'
import { openDialog } from '#/routes/dialogs'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { NotificationsItem } from '#/user/components/notifications/NotificationsItem'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { NotificationsController } from '#/user/controllers/notifications/NotificationsController'
import type { NotificationsModel } from '#/user/models/NotificationsModel'

const title = 'Minhas Notificações'

export const NotificationsPage = () => (
  <RequireSignIn title={title} subject="suas notificações" hasOwnBar>
    {user => <Inbox customer={user.idClient} />}
  </RequireSignIn>
)

function Inbox({ customer }: { customer: number }) {
  const controller = useController(() => new NotificationsController(customer))
  // `notifications` has to be an array from the first render, because the bar reads its length
  // outside AsyncContent, where no skeleton stands in for it. `deleteAll` and `refresh` are handed
  // on detached from the controller, so they must work without it as their `this`.
  const { notifications, isDeleting, deleteAll, refresh } = controller
  useOnReturnToApp(refresh)
  // The click itself deletes nothing: `deleteAll` is only passed along as the dialog's
  // `onConfirm`.
  const askToDeleteAll = () =>
    void openDialog('AppAlertDialog', {
      title: 'Você deseja mesmo remover todas as mensagens?',
      confirmLabel: 'Remover',
      onConfirm: deleteAll,
    })

  return (
    <>
      <TopBar
        title={title}
        actions={
          notifications.length > 0 && (
            <IconButton label="Remover todas as mensagens" onClick={askToDeleteAll}>
              <Trash2 size={22} />
            </IconButton>
          )
        }
      />
      <main className="cards">
        <AsyncContent loader={controller} skeleton={<Skeleton height={480} />}>
          {notifications =>
            notifications.length ? (
              <Panel isPadded={false}>
                <SlideConfiguration>
                  <Messages notifications={notifications} controller={controller} />
                </SlideConfiguration>
              </Panel>
            ) : (
              <EmptyPage icon={<BellOff size={64} />} title="Ops, que pena!" text="Você não possui nenhuma notificação!" />
            )
          }
        </AsyncContent>
        {isDeleting && <LoadWidget isVeil message="Aguarde..." />}
      </main>
    </>
  )
}

/**
 * A component of its own because `useItemsInBatches` is a hook. Called straight from the function
 * inside AsyncContent, it would run only for a non-empty list, and React needs the same hooks in
 * the same order on each render.
 */
const Messages = ({
  notifications,
  controller,
}: {
  notifications: NotificationsModel[]
  controller: NotificationsController
}) => (
  <ul>
    {useItemsInBatches(notifications, 10).map(notification => (
      <NotificationsItem key={notification.id} notification={notification} controller={controller} />
    ))}
  </ul>
)
