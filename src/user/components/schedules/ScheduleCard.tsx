/*
 * Shows the day, time and state of one booked video call, with the actions that its state allows.
 * While `isRoomOpen` is true, the facts become a button that leads to the call page, and removal
 * isn't offered. Otherwise the facts are plain text beside a remove button, which asks before it
 * deletes. The button for changing the booking is there in both cases.
 */
import { Calendar, ChevronRight, Clock, Trash2 } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import { formatDayAndMonth, getShopDateParts, getShopTimeZoneNote } from '#/core/functions/dates'
import { openDialog } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import type { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { ButtonAddSchedule } from './ButtonAddSchedule'
import styles from './schedules.module.css'

/** A booked video call. Once the specialist has joined the call, the customer can join too, but no longer cancel it. */
export function ScheduleCard({ controller, schedule }: { controller: MySchedulesController; schedule: ScheduleModel }) {
  const { date, start, end, isRoomOpen } = schedule

  async function confirmAndCancelSchedule() {
    const isSure = await openDialog('AppAlertDialog', {
      title: 'Você deseja mesmo remover o agendamento?',
      text: `${formatDayAndMonth(date)}, ${start}`,
      confirmLabel: 'Remover',
    })
    // A falsy answer leaves the booking as it is.
    if (isSure) await controller.deleteMySchedule(schedule)
  }

  // Built ahead of the markup because both branches below show the same facts, either inside the
  // room button or on their own.
  const facts = (
    <span className={styles.facts}>
      <span>
        <Calendar size={20} aria-hidden />
        {`${formatDayAndMonth(date)} de ${getShopDateParts(date).year}`}
      </span>
      <span>
        <Clock size={20} aria-hidden />
        {`${start} às ${end}${getShopTimeZoneNote()}`}
      </span>
      <b className={styles.state}>{getStateText(schedule)}</b>
    </span>
  )
  return (
    <article className={styles.card}>
      {isRoomOpen ? (
        <button type="button" className={styles.room} onClick={() => void push('CallPage', { schedule })}>
          {facts}
          <ChevronRight size={20} aria-hidden />
        </button>
      ) : (
        facts
      )}
      {!isRoomOpen && (
        <IconButton label="Remover agendamento" className={styles.remove} onClick={() => void confirmAndCancelSchedule()}>
          <Trash2 size={20} />
        </IconButton>
      )}
      <ButtonAddSchedule controller={controller} schedule={schedule} />
    </article>
  )
}

/**
 * The open room is checked first, so it wins even if `isScheduleTime` is true as well.
 */
function getStateText({ isRoomOpen, isScheduleTime }: ScheduleModel) {
  if (isRoomOpen) return 'Sala disponível'
  return isScheduleTime ? 'Seu atendimento começará em instantes' : 'Agendamento Confirmado'
}
