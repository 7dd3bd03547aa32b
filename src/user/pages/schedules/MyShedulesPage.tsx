/*
 * Lists the customer's video calls and keeps the list current. One controller loads the list, is
 * handed to each card and to the button for a new call, and reports when a removal is running. The
 * list is loaded again by the button in the top bar, by pulling down and on return from another
 * page, while a return from another app goes through refresh. The button for a new call belongs to
 * the empty list.
 */
import { RefreshCw } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { IconButton } from '#/core/components/IconButton'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { PullToRefresh } from '#/core/components/PullToRefresh'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { ButtonAddSchedule } from '#/user/components/schedules/ButtonAddSchedule'
import { ScheduleCard } from '#/user/components/schedules/ScheduleCard'
import styles from '#/user/components/schedules/schedules.module.css'
import { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'

/** Lists the video calls that the customer has booked with the store's specialists. */
export const MyShedulesPage = ({ id }: { id: string }) => (
  <RequireSignIn title="Meus Agendamentos" subject="seus agendamentos" hasOwnBar>
    {user => <Schedules user={user} idProduct={id} />}
  </RequireSignIn>
)

/**
 * A component of its own because its hooks need the user, and RequireSignIn provides that only
 * through its render function.
 */
function Schedules({ user, idProduct }: { user: UserModel; idProduct: string }) {
  const controller = useController(() => new MySchedulesController(user, idProduct))
  // load and refresh are passed around as bare functions, so they must work without being called
  // on the controller.
  const { load, refresh, isLoading, isRemoving } = controller
  // Booking and moving a call happen on pages above this one, so the list may be outdated when
  // they close.
  useOnReturnToPage(load)
  useOnReturnToApp(refresh)
  // During a removal the veil is drawn in addition to the list, not instead of it: the cards stay
  // mounted beneath it. The isLoading flag only marks the reload button as busy.
  return (
    <>
      <TopBar
        title="Fale com especialista"
        actions={
          <IconButton label="Recarregar" aria-busy={isLoading} onClick={() => void load()}>
            <RefreshCw size={22} />
          </IconButton>
        }
      />
      <PullToRefresh onRefresh={load} />
      <main className="cards">
        <AsyncContent loader={controller} skeleton={<Skeleton height={163} radius={16} />}>
          {schedules => (
            <>
              {schedules.map(schedule => (
                <ScheduleCard key={schedule.idMeet} controller={controller} schedule={schedule} />
              ))}
              {!schedules.length && (
                <Panel>
                  <p className={styles.none}>
                    Olá {user.firstName.toUpperCase()}, você não possui nenhum agendamento, deseja criar um novo?
                  </p>
                  <ButtonAddSchedule controller={controller} />
                </Panel>
              )}
              <ButtonOutilneWidget onClick={() => push('InstitutionalPage')}>ver como funciona</ButtonOutilneWidget>
            </>
          )}
        </AsyncContent>
        {isRemoving && <LoadWidget isVeil message="Aguardando dados..." />}
      </main>
    </>
  )
}
