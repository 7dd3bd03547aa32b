import 'react-day-picker/style.css'
import { DayPicker, type Modifiers } from 'react-day-picker'
import { ptBR } from 'react-day-picker/locale'
import { createShopDate, getDayFromToday, getShopDateParts } from '#/core/functions/dates'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import styles from './schedules.module.css'

export type DateDialogParams = { selected: Date } & Returns<Date>

/** Asks for the day of a video call. Past days can't be chosen, nor Sundays, when no specialist works. */
export function DateDialog({ selected, close }: DialogProps<DateDialogParams>) {
  const today = toCalendarDay(getDayFromToday(0))

  function chooseDay(day: Date, { disabled }: Modifiers) {
    if (!disabled) close(createShopDate(day.getFullYear(), day.getMonth() + 1, day.getDate()))
  }

  return (
    <div className={styles.calendar}>
      <h2>Escolher data</h2>
      <DayPicker
        mode="single"
        locale={ptBR}
        today={today}
        selected={toCalendarDay(selected)}
        defaultMonth={toCalendarDay(selected)}
        startMonth={today}
        disabled={[{ dayOfWeek: [0] }, { before: today }]}
        onDayClick={chooseDay}
      />
    </div>
  )
}

/** The calendar component uses the phone's time zone. This converts `date`, so that the component shows the shop's day. */
function toCalendarDay(date: Date) {
  const { year, month, day } = getShopDateParts(date)
  return new Date(year, month - 1, day) // midnight in the phone's time zone
}
