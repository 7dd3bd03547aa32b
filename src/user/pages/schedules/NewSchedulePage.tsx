import { Calendar, CalendarX, Clock } from 'lucide-react'
import { useController, useNotifier } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { EmptyPage } from '#/core/components/EmptyPage'
import { ListRow } from '#/core/components/ListRow'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { formatDate } from '#/core/functions/dates'
import { open } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from '#/user/components/schedules/schedules.module.css'
import { NewScheduleController } from '#/user/controllers/schedules/NewScheduleController'
import type { SchedulesPages } from './table'

/** The day and the hour of a talk. */
export function NewSchedulePage({ controller: list, schedule, description }: SchedulesPages['NewSchedulePage']) {
  const controller = useController(() => new NewScheduleController(list, description, schedule))
  const { selectedDate, selectedHour, isSaving } = controller
  const hours = useNotifier(controller.hours)
  const page = usePageId()
  useBackHandler(() => controller.isSaving)

  async function chooseDate() {
    const date = await open('DateDialog', { selected: selectedDate })
    if (date) controller.selectDate(date)
  }

  async function save() {
    if (await controller.getSaveSchedule()) closePage(page, true)
  }

  return (
    <>
      <TopBar title={description} />
      <main className="cards">
        <Panel isPadded={false}>
          <ListRow
            icon={<Calendar size={20} aria-hidden />}
            title="Escolher data"
            end={formatDate(selectedDate)}
            onClick={chooseDate}
          />
        </Panel>
        <AsyncContent loader={hours} message="Aguardando dados ...">
          {free =>
            free.length ? (
              <Panel title="Sugestões de horários">
                <fieldset className={styles.hours}>
                  <legend className="sr-only">Escolher horário</legend>
                  {free.map(hour => (
                    <ChoiceCard
                      key={hour}
                      name="hora"
                      isChosen={hour === selectedHour}
                      onChoose={() => controller.selectHour(hour)}
                    >
                      <span className={styles.hour}>
                        <Clock size={18} aria-hidden />
                        {hour}
                      </span>
                    </ChoiceCard>
                  ))}
                </fieldset>
              </Panel>
            ) : (
              <EmptyPage
                icon={<CalendarX size={64} />}
                title="Nenhum horário disponível para esta data."
                text="Escolha um novo agendamento"
              >
                <ButtonOutilneWidget onClick={chooseDate}>Escolher data</ButtonOutilneWidget>
              </EmptyPage>
            )
          }
        </AsyncContent>
        {isSaving && <LoadWidget isVeil message="Aguardando dados ..." />}
      </main>
      {!!hours.value?.length && (
        <footer className={styles.foot}>
          <ButtonBackgroundColorWidget onClick={save}>Salvar</ButtonBackgroundColorWidget>
        </footer>
      )}
    </>
  )
}
