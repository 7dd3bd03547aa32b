import {
  countDaysUntil,
  formatMonthDay,
  formatWeekday,
  getDayFromToday,
  getShopDateParts,
  isSameMonthDay,
} from '#/core/functions/dates'

/** The words before the date, for a delivery within a week and for a later one. */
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

/**
 * Tells the customer when a delivery arrives: `deliveryForecast` is "Chega entre", `deliveryDate` is "quarta e sexta-feira".
 * `context` is the name of the screen, because some screens have their own words.
 */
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
    if (this.isOneDay) return this.isWithinWeek ? this.firstDayText : formatMonthDay(maxDate)
    if (this.isWithinWeek) return `${this.firstDayText} e ${isTomorrow(maxDate) ? 'amanhã' : formatWeekday(maxDate)}`
    const { day, month } = getShopDateParts(minDate)
    const isSameMonth = month === getShopDateParts(maxDate).month
    return `${isSameMonth ? day : formatMonthDay(minDate)} e ${formatMonthDay(maxDate)}`
  }

  private get isOneDay() {
    return isSameMonthDay(this.minDate, this.maxDate)
  }

  private get isWithinWeek() {
    return countDaysUntil(this.maxDate) < 7
  }

  private get firstDayText() {
    const { minDate, maxDate, context } = this
    if (isTomorrow(minDate)) return 'amanhã'
    if (isToday(minDate)) return isToday(maxDate) && context !== 'ship' ? 'ainda hoje' : 'hoje'
    const weekday = formatWeekday(minDate)
    // "quarta e sexta-feira" has "-feira" only once
    return this.isOneDay ? weekday : weekday.replace('-feira', '')
  }
}

const isToday = (date: Date) => isSameMonthDay(date, getDayFromToday(0))
const isTomorrow = (date: Date) => isSameMonthDay(date, getDayFromToday(1))
