import 'react-day-picker/style.css'
import { DayPicker } from 'react-day-picker'
import { ptBR } from 'react-day-picker/locale'
import { dayFromToday } from '#/core/functions/dates'
import type { DialogProps } from '#/routes/dialogs'
import type { Gives } from '#/routes/table'
import styles from './schedules.module.css'

export type DateDialogParams = { selected: Date } & Gives<Date>

/** A day on which somebody works. */
export const DateDialog = ({ selected, close }: DialogProps<DateDialogParams>) => (
  <div className={styles.calendar}>
    <h2>Escolher data</h2>
    <DayPicker
      mode="single"
      locale={ptBR}
      selected={selected}
      defaultMonth={selected}
      startMonth={dayFromToday(0)}
      disabled={[{ dayOfWeek: [0] }, { before: dayFromToday(0) }]}
      onDayClick={(day, { disabled }) => disabled || close(day)}
    />
  </div>
)
