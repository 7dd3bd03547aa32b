import { dayFromToday, daysUntil, formatMonthDay, formatWeekday, isSameMonthDay, shopDateParts } from '#/core/functions/dates'

/** What stands before the date: within the week, and later. */
type Label = [withinWeek: string, later: string]

const labelsForOneDay: Record<string, Label> = {
  carrinho: ['Chegará', 'Chega até o dia'],
  ship: ['chegará', 'até o dia'],
  zuno: ['Chegará', 'Chegará'],
}

const labelsForSeveralDays: Record<string, Label> = {
  carrinho: ['Chega entre', 'Chega entre os dias'],
  ship: ['entre', 'entre'],
  'opcoes-entrega': ['Previsão de entrega entre', 'Previsão de entrega entre os dias'],
  zuno: ['Chegará', 'Chegará'],
}

/** When a delivery comes, in words: a label ("Chega entre") and a date ("quarta e sexta-feira"). The context names the screen. */
export class ShippingMessage {
  constructor(
    readonly minDate: Date,
    readonly maxDate: Date,
    readonly context = '',
  ) {}

  get deliveryForecast() {
    const { context, isWithinWeek } = this
    const [withinWeek, later] = this.isOneDay
      ? (labelsForOneDay[context] ?? ['Chegará', 'Chegará até o dia'])
      : (labelsForSeveralDays[context] ?? ['Chegará entre', 'Chegará entre'])
    return isWithinWeek ? withinWeek : later
  }

  get deliveryDate() {
    const { minDate, maxDate } = this
    if (this.isOneDay) return this.isWithinWeek ? this.firstDay : formatMonthDay(maxDate)
    if (this.isWithinWeek) return `${this.firstDay} e ${isTomorrow(maxDate) ? 'amanhã' : formatWeekday(maxDate)}`
    const [earliest, latest] = [shopDateParts(minDate), shopDateParts(maxDate)]
    const first = earliest.month === latest.month ? earliest.day : formatMonthDay(minDate)
    return `${first} e ${formatMonthDay(maxDate)}`
  }

  private get isOneDay() {
    return isSameMonthDay(this.minDate, this.maxDate)
  }

  private get isWithinWeek() {
    return daysUntil(this.maxDate) < 7
  }

  private get firstDay() {
    const { minDate, maxDate } = this
    if (isTomorrow(minDate)) return 'amanhã'
    if (isToday(minDate)) return this.context !== 'ship' && isToday(maxDate) ? 'ainda hoje' : 'hoje'
    return this.isOneDay ? formatWeekday(minDate) : formatWeekday(minDate).replace('-feira', '')
  }
}

const isToday = (date: Date) => isSameMonthDay(date, dayFromToday(0))
const isTomorrow = (date: Date) => isSameMonthDay(date, dayFromToday(1))
