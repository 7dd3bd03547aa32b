/*
 * Loads the categories and offers the first one as the way to the booking page. The controller and
 * the optional schedule are not used here but passed on, so the same path serves new calls and
 * moved ones. If the list is empty, a short message takes the place of the row.
 */
import { Video } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { Loader } from '#/core/Loader'
import { usePageId } from '#/routes/PageStack'
import { closePage, push } from '#/routes/stack'
import styles from '#/user/components/schedules/schedules.module.css'
import { getAllCategories } from '#/user/repository/schedules'
import type { SchedulesPages } from './table'

/** Asks for the subject of a video call. Shows only the first subject: the store has no specialists for the others yet. */
export function CategorySchedulesPage({ controller, schedule }: SchedulesPages['CategorySchedulesPage']) {
  const categories = useController(() => new Loader(getAllCategories))
  // Kept so that this page can be closed by its own id after the booking page has gone.
  const page = usePageId()

  async function openBookingPage(category: string) {
    // push settles with the result of the booking page, which is true after a successful save.
    // Leaving that page without saving gives no true, so the categories stay open for another try.
    const isBooked = await push('NewSchedulePage', { controller, schedule, description: category })
    if (isBooked) closePage(page)
  }

  return (
    <>
      <TopBar title="Categorias" />
      <main className="cards">
        <AsyncContent loader={categories} skeleton={<Skeleton height={64} radius={16} />}>
          {([category]) =>
            category ? (
              <Panel title="Selecione uma categoria para o atendimento" isPadded={false}>
                <ListRow
                  icon={<Video size={20} aria-hidden />}
                  title={`${category} por vídeo`}
                  onClick={() => openBookingPage(category)}
                />
              </Panel>
            ) : (
              <p className={styles.none}>Nenhuma categoria disponível!</p>
            )
          }
        </AsyncContent>
      </main>
    </>
  )
}
