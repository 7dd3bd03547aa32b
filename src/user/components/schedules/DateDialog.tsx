import 'react-day-picker/style.css'
import { DayPicker } from 'react-day-picker'
import { ptBR } from 'react-day-picker/locale'
import { dayFromToday, shopClock, shopMoment } from '#/core/functions/dates'
import type { DialogProps } from '#/routes/dialogs'
import type { Gives } from '#/routes/table'
import styles from './schedules.module.css'

export type DateDialogParams = { selected: Date } & Gives<Date>

/** A day on which somebody works. */
export function DateDialog({ selected, close }: DialogProps<DateDialogParams>) {
  const today = onPhone(dayFromToday(0))
  return (
    <div className={styles.calendar}>
      <h2>Escolher data</h2>
      <DayPicker
        mode="single"
        locale={ptBR}
        today={today}
        selected={onPhone(selected)}
        defaultMonth={onPhone(selected)}
        startMonth={today}
        disabled={[{ dayOfWeek: [0] }, { before: today }]}
        onDayClick={(day, { disabled }) => disabled || close(shopMoment(day.getFullYear(), day.getMonth() + 1, day.getDate()))}
      />
    </div>
  )
}

/** The calendar reckons in days of the phone's own zone. */
function onPhone(date: Date) {
  const { year, month, day } = shopClock(date)
  return new Date(year, month - 1, day)
}
