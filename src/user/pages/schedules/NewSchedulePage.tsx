/*
 * Lets the customer pick a day, then one of its free hours, and saves the choice as a new or moved
 * video call. Choosing a day makes the controller load that day's hours into a loader of its own,
 * which fills the middle of the page. After a successful save the page closes with the result
 * true, which the page that opened it awaits. The controller of the appointment list comes in as a
 * parameter and is handed to the one that saves.
 */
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
import { formatDate, getShopTimeZoneNote } from '#/core/functions/dates'
import { openDialog } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from '#/user/components/schedules/schedules.module.css'
import { NewScheduleController } from '#/user/controllers/schedules/NewScheduleController'
import type { SchedulesPages } from './table'

/** Asks for the day and hour of a video call. With `schedule`, it moves that call instead of booking a new one. */
export function NewSchedulePage({ controller: mySchedules, schedule, description }: SchedulesPages['NewSchedulePage']) {
  const controller = useController(() => new NewScheduleController(mySchedules, description, schedule))
  const { selectedDate, selectedHour, isSaving, getSaveSchedule: saveSchedule } = controller
  // The hours are a separate notifier inside the controller. The page subscribes to them itself
  // because the footer reads hours.value outside AsyncContent and has to appear or vanish as they
  // change.
  const hours = useNotifier(controller.hours)
  const page = usePageId()
  // Tells the Back handling whether a save is running. It reads the flag from the controller at
  // that moment, not the copy from the last render.
  useBackHandler(() => controller.isSaving)

  async function chooseDateAndLoadHours() {
    // The dialog starts at the current day. If it closes without a date, nothing is selected or
    // loaded, and the earlier day and hours remain.
    const date = await openDialog('DateDialog', { selected: selectedDate })
    if (date) controller.selectDateAndLoadHours(date)
  }

  async function saveAndClose() {
    // A result that isn't truthy keeps the page open with the day and hour as chosen, so the
    // customer can try again.
    const isSaved = await saveSchedule()
    if (isSaved) closePage(page, true) // the page with the categories then closes too
  }

  // The footer shows only if there are hours to save: undefined and an empty list both give false.
  // The `!!` matters for the empty list, since a bare length of 0 would be rendered as the text
  // "0". Each hour is a string such as "14:00" that serves as key, label and value at once, so the
  // hours of a day must be distinct.
  return (
    <>
      <TopBar title={description} />
      <main className="cards">
        <Panel isPadded={false}>
          <ListRow
            icon={<Calendar size={20} aria-hidden />}
            title="Escolher data"
            end={formatDate(selectedDate)}
            onClick={chooseDateAndLoadHours}
          />
        </Panel>
        <AsyncContent loader={hours} message="Aguardando dados ...">
          {freeHours =>
            freeHours.length ? (
              <Panel title={`Sugestões de horários${getShopTimeZoneNote()}`}>
                <fieldset className={styles.hours}>
                  <legend className="sr-only">Escolher horário</legend>
                  {freeHours.map(hour => (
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
                <ButtonOutilneWidget onClick={chooseDateAndLoadHours}>Escolher data</ButtonOutilneWidget>
              </EmptyPage>
            )
          }
        </AsyncContent>
        {isSaving && <LoadWidget isVeil message="Aguardando dados ..." />}
      </main>
      {!!hours.value?.length && (
        <footer className={styles.foot}>
          <ButtonBackgroundColorWidget onClick={saveAndClose}>Salvar</ButtonBackgroundColorWidget>
        </footer>
      )}
    </>
  )
}
