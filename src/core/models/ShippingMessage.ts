import {
  countDaysUntil,
  formatDayAndMonth,
  formatWeekday,
  getDayFromToday,
  getShopDateParts,
  isSameDayAndMonth,
} from '#/core/functions/dates'

/** The words before the date of a delivery, such as "Chegará". They depend on whether it arrives within a week. */
interface Labels {
  withinWeek: string
  otherwise: string
}

/** The labels for each screen. Screens without labels of their own use `default`. */
type LabelsByContext = { default: Labels } & Partial<Record<string, Labels>>

const labelsForSingleDate: LabelsByContext = {
  default: { withinWeek: 'Chegará', otherwise: 'Chegará até o dia' },
  carrinho: { withinWeek: 'Chegará', otherwise: 'Chega até o dia' },
  ship: { withinWeek: 'chegará', otherwise: 'até o dia' },
  zuno: { withinWeek: 'Chegará', otherwise: 'Chegará' },
}

const labelsForTwoDates: LabelsByContext = {
  default: { withinWeek: 'Chegará entre', otherwise: 'Chegará entre' },
  carrinho: { withinWeek: 'Chega entre', otherwise: 'Chega entre os dias' },
  ship: { withinWeek: 'entre', otherwise: 'entre' },
  'opcoes-entrega': { withinWeek: 'Previsão de entrega entre', otherwise: 'Previsão de entrega entre os dias' },
  zuno: { withinWeek: 'Chegará', otherwise: 'Chegará' },
}

/**
 * Tells the customer when a delivery arrives: `deliveryForecast` is "Chega entre", `deliveryDate` is "quarta e sexta-feira".
 * The words depend on `context`: the name of a screen, or "zuno" for an express delivery. Any other text gives the usual words.
 */
export class ShippingMessage {
  constructor(
    readonly minDate: Date,
    readonly maxDate: Date,
    readonly context = '',
  ) {}

  /** The words before `deliveryDate`, such as "Chega entre". */
  get deliveryForecast() {
    const labelsByContext = this.isSingleDate ? labelsForSingleDate : labelsForTwoDates
    const labels = labelsByContext[this.context] ?? labelsByContext.default
    return this.isWithinWeek ? labels.withinWeek : labels.otherwise
  }

  get deliveryDate() {
    // "quarta-feira" or "10 de maio"
    if (this.isSingleDate) return this.isWithinWeek ? this.firstDayText : formatDayAndMonth(this.minDate)
    // "quarta e sexta-feira" or "10 e 12 de maio"
    return this.isWithinWeek ? this.weekdayRangeText : this.dateRangeText
  }

  /** The first and the last possible day of the delivery: "hoje e amanhã" or "quarta e sexta-feira". */
  private get weekdayRangeText() {
    const lastDayText = isTomorrow(this.maxDate) ? 'amanhã' : formatWeekday(this.maxDate)
    return `${this.firstDayText} e ${lastDayText}`
  }

  /** The first and the last possible day of the delivery: "10 e 12 de maio" or "30 de abril e 2 de maio". */
  private get dateRangeText() {
    const { day, month } = getShopDateParts(this.minDate)
    const isSameMonth = month === getShopDateParts(this.maxDate).month
    const firstDateText = isSameMonth ? day : formatDayAndMonth(this.minDate)
    return `${firstDateText} e ${formatDayAndMonth(this.maxDate)}`
  }

  private get isSingleDate() {
    return isSameDayAndMonth(this.minDate, this.maxDate)
  }

  /** False if the last possible day has passed: its weekday would sound like a day of the next week. */
  private get isWithinWeek() {
    const daysLeft = countDaysUntil(this.maxDate)
    return daysLeft >= 0 && daysLeft < 7
  }

  private get firstDayText() {
    if (isToday(this.minDate)) return this.todayText
    if (isTomorrow(this.minDate)) return 'amanhã'
    const weekday = formatWeekday(this.minDate)
    // if the text names two days, the first one loses its "-feira": "quarta e sexta-feira"
    return this.isSingleDate ? weekday : weekday.replace('-feira', '')
  }

  private get todayText() {
    return isToday(this.maxDate) && this.context !== 'ship' ? 'ainda hoje' : 'hoje'
  }
}

const isToday = (date: Date) => isSameDayAndMonth(date, getDayFromToday(0))
const isTomorrow = (date: Date) => isSameDayAndMonth(date, getDayFromToday(1))
